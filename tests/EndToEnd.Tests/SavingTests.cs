using System.Runtime.CompilerServices;
using Pellorin.Desktop;

namespace Pellorin.EndToEnd;

public sealed class SavingTests : GameplayTest
{
    sealed class ClosingWindow() : MainWindow(new())
    {
        public void Close() => OnExiting(this, new());
    }

    const string NotSaved = "city_not_saved_message", SavedAgain = "city_saved_again_message";

    [Fact]
    public void A_full_disk_is_reported_once_per_session_and_no_data_is_lost()
    {
        ExpectedErrors = "account.new";
        var file = Path.Combine(ServerFolder, $"{Account.Id}.account");
        var obstacle = Directory.CreateDirectory(file + ".new");
        Do("OnCollect", 1);
        Pass(20); // The message cannot appear yet, because SavingMonitor is not running.
        SavingMonitor.Run(() => Server.UnwritableFolder).LogFailure(this);

        PopupManager.instance!.Add(PopupManager.PopupType.dailyReward);
        Pass(6);
        Assert.False(IsMessageShown(NotSaved), "The message must wait until the other popup is closed.");
        PopupManager.instance.RemoveAll();
        Pass(6);
        Assert.True(IsMessageShown(NotSaved));
        Pass(6);
        Assert.False(IsMessageShown(NotSaved), "The message must appear only once in a session.");
        Reload();
        Pass(6);
        Assert.True(IsMessageShown(NotSaved));

        obstacle.Delete(); // The server must save the city again by itself, because the player does nothing more.
        Pass(8);
        Assert.True(IsMessageShown(SavedAgain));
        var saved = ThriftCodec.FromBytes<AccountData>(File.ReadAllBytes(file)).Player;
        Assert.Equal((1, ThriftCodec.ToJson(Account)), (saved.LastSequenceNumber, ThriftCodec.ToJson(saved)));
    }

    /// <summary>Otherwise the game would sign up a new player, whose city would replace the unreadable one.</summary>
    [Fact]
    public void The_game_quits_without_logging_in_if_the_city_file_is_unreadable()
    {
        var salt = App.Preferences.GetText("salt_local");
        App.Start(App.Platform);
        Game.Start(obstacle: Task.FromResult<(string, string)?>(("city_not_readable_message", "1001.account")));
        Pass(60);
        Assert.True(IsMessageShown("city_not_readable_message"));
        Assert.Equal((salt, true), (App.Preferences.GetText("salt_local"), Device.HasQuit));
    }

    /// <summary>For example, the computer lost power while the game was storing the files.</summary>
    [Fact]
    public void Incomplete_copies_of_the_servers_texts_and_rules_are_downloaded_again()
    {
        var copies = ((string[])["Localization", "Script", "Script2"])
            .SelectMany(folder => Directory.GetFiles(Path.Combine(App.Platform.DataFolder, folder))).ToList();
        var sizes = copies.ConvertAll(SizeOf);
        foreach (var copy in copies)
            File.WriteAllBytes(copy, File.ReadAllBytes(copy)[..(SizeOf(copy) / 2)]);
        StartGame();
        Assert.Equal(sizes, copies.ConvertAll(SizeOf));

        static int SizeOf(string file) => (int)new FileInfo(file).Length;
    }

    /// <summary>Leaves the first popups of a session open, because these tests look at them.</summary>
    protected override void CloseFirstPopups()
    {
    }

    /// <summary>Whether a message with the given text key is visible. If so, also closes all popups.</summary>
    static bool IsMessageShown(string text)
    {
        var isTold = App.Scenes.FindAll<TextLocalization>().Any(label => label.localizationKey == text);
        if (isTold)
            PopupManager.instance!.RemoveAll();
        return isTold;
    }

    [Fact]
    public void Closing_the_window_first_sends_the_latest_events_to_the_server()
    {
        Do("OnStressTest", 1);
        // An ordinary window would need a screen.
        var window = (ClosingWindow)RuntimeHelpers.GetUninitializedObject(typeof(ClosingWindow));
        GC.SuppressFinalize(window);
        window.Close();
        Assert.Contains(Server.Accounts[0].Events, told => told.Type == "OnStressTest");
    }

    [Fact]
    public void The_game_closes_without_an_answer_and_sends_its_events_after_the_restart()
    {
        var answer = Server.Paths["event/fire"];
        Server.Paths["event/fire"] = _ => Reply.Never;
        Do("OnStressTest", 1);
        Core.Game.End();
        Server.Paths["event/fire"] = answer;
        StartGame();
        Assert.Contains(Server.Accounts[0].Events, told => told.Type == "OnStressTest");
    }
}
