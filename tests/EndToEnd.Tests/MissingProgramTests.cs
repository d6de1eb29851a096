using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

/// <summary>Tests the game on a computer without programs that open links or display notifications.</summary>
public sealed class MissingProgramTests : GameplayTest
{
    readonly string? path = Environment.GetEnvironmentVariable("PATH");

    [Fact]
    public void The_player_can_copy_links_and_codes_that_no_program_displays()
    {
        var log = new List<string>();
        void Note(LogEntry entry) => log.Add(entry.Text);
        Log.Written += Note;
        Environment.SetEnvironmentVariable("PATH", "");
        try
        {
            new DesktopDevice("en_US", _ => { }, () => { }).OpenLink("https://pellorin.example/pay?phone=09121234567");
            MailNotifier.Open(new("mina@garden.example", "Your code is 4711")).LogFailure(this);
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", path);
            Log.Written -= Note;
        }
        Pass(2);
        Click("copy_link_button");
        Assert.Equal("https://pellorin.example/pay?phone=09121234567", Device.Clipboard);
        Pass(2); // The second popup opens after the first one has closed.
        Click("copy_link_button");
        Assert.Equal("4711", Device.Clipboard);
        Assert.DoesNotContain(log, text => text.Contains("0912"));
    }
}
