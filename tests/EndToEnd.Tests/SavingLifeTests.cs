/*
 * Checks that a city's data survives trouble with saving, loading and closing. The tests play
 * against a server that keeps an account file in ServerFolder: they put an obstacle in its way,
 * let game time run with Pass, and look for the message by its text key. Asking for a message
 * through IsTold also closes it, so the order of the checks matters.
 */
namespace Pellorin.EndToEnd;

public sealed class SavingLifeTests : LifeTest
{
    const string NotSaved = "city_not_saved_message", SavedAgain = "city_saved_again_message";

    [Fact]
    public void WhoseDiskIsFullHearsOfItOnceInEachSessionAndLosesNothing()
    {
        ExpectsErrors = true;
        var file = Path.Combine(ServerFolder, $"{Account.Id}.account");
        // A directory takes the name of the file that the server writes first, so saving fails
        // until it is deleted.
        var obstacle = Directory.CreateDirectory(file + ".new");
        Do("OnCollect", 1);
        Pass(20); // nobody listens yet
        SavingWatch.Run(() => Server.UnwritableFolder).LogFailure(this);

        PopupManager.instance!.Add(PopupManager.PopupType.dailyReward);
        Pass(6);
        Assert.False(IsTold(NotSaved), "He is asked something else.");
        PopupManager.instance.RemoveAll();
        Pass(6);
        Assert.True(IsTold(NotSaved));
        Pass(6);
        // The check before this one closed the message, so finding it here would mean that it had
        // opened a second time.
        Assert.False(IsTold(NotSaved), "He knows.");
        Reload();
        Pass(6);
        Assert.True(IsTold(NotSaved));

        obstacle.Delete(); // he does nothing more in the game
        Pass(8);
        Assert.True(IsTold(SavedAgain));
        var saved = ThriftCodec.FromBytes<AccountData>(File.ReadAllBytes(file)).Player;
        // The single OnCollect has number 1, and the file must equal the account in memory.
        Assert.Equal((1, ThriftCodec.ToJson(Account)), (saved.LastSequenceNumber, ThriftCodec.ToJson(saved)));
    }

    /// <summary>A new one would take its place.</summary>
    [Fact]
    public void OfACityThatHeMayNotReadNothingIsLoaded()
    {
        var salt = App.Preferences.GetText("salt_local");
        App.Start(App.Platform);
        Game.Start(obstacle: Task.FromResult<(string, string)?>(("city_not_readable_message", "1001.account")));
        Pass(60);
        Assert.True(IsTold("city_not_readable_message"));
        Assert.Equal((salt, true), (App.Preferences.GetText("salt_local"), Device.HasQuit));
    }

    /// <summary>He reads what a session begins with.</summary>
    protected override void TakePresents()
    {
    }

    /// <summary>Closes what tells him.</summary>
    static bool IsTold(string text)
    {
        var isTold = App.Scenes.FindAll<TextLocalization>().Any(label => label.localizationKey == text);
        if (isTold)
            PopupManager.instance!.RemoveAll();
        return isTold;
    }

    [Fact]
    public void WhatWasDoneLastReachesTheServerBeforeTheEnd()
    {
        Do("OnStressTest", 1);
        // No time passes after the event, so ending the game must itself deliver it.
        Core.Game.End();
        Assert.Contains(Server.Accounts[0].Events, told => told.Type == "OnStressTest");
    }

    [Fact]
    public void NobodyWaitsAtTheEndForAServerThatDoesNotAnswer()
    {
        var answer = Server.Paths["event/fire"];
        Server.Paths["event/fire"] = _ => Reply.Never;
        Do("OnStressTest", 1);
        Core.Game.End();
        // The server answers again before the restart, which must bring the event kept from the
        // last session.
        Server.Paths["event/fire"] = answer;
        StartGame();
        Assert.Contains(Server.Accounts[0].Events, told => told.Type == "OnStressTest");
    }
}
