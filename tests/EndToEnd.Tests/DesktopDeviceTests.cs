/*
 * Checks which links the desktop device passes on to the system, and in what form. A row with null
 * stands for a refused link, for which the test also calls OpenLink and compares the log.
 */
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class DesktopDeviceTests
{
    /// <summary>Other players and servers can send links. The system would start a program for some of them.</summary>
    [Theory]
    [InlineData("http://pellorin.example/news?a=1&b=2#top", "http://pellorin.example/news?a=1&b=2#top")]
    [InlineData("HTTPS://pellorin.example/", "https://pellorin.example/")]
    [InlineData("mailto:help@pellorin.example?subject=Hi there", "mailto:help@pellorin.example?subject=Hi%20there")]
    [InlineData("mailto:a@b.example?subject=\" --option \"", "mailto:a@b.example?subject=%22%20--option%20%22")]
    [InlineData("file:///usr/bin/true", null)]
    [InlineData("/usr/bin/true", null)]
    [InlineData(@"C:\Windows\notepad.exe", null)]
    [InlineData(@"\\server\share\program.exe", null)]
    [InlineData("notepad", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("pellorin://open?screen=club", null)]
    [InlineData("sobrel://open?screen=club", null)]
    [InlineData("", null)]
    public void Only_web_and_mail_addresses_can_be_opened(string link, string? opened)
    {
        // Accepted links come back normalized: "HTTPS" becomes "https", and a quotation mark
        // becomes %22, so it cannot end a quoted argument.
        Assert.Equal(opened, DesktopDevice.ToWebOrMailAddress(link));
        // Accepted links stop here, because OpenLink would really open them.
        if (opened != null)
            return;
        var log = new List<string>();
        void Note(LogEntry entry) => log.Add(entry.Text);
        Log.Written += Note;
        new DesktopDevice("en_US", _ => { }, () => { }).OpenLink(link);
        // Log.Written is static and would otherwise keep calling Note after this test.
        Log.Written -= Note;
        Assert.Equal([$"\"{link}\" is no web or mail address, and was not opened."], log);
    }
}
