/*
 * Makes saving fail by putting a folder where the server wants to write the new account file, and
 * follows what the player is told until saving works again. IsTold also closes the message it
 * looks for, so each call asks whether it has appeared since the last one.
 */
namespace Pellorin.LocalServer;

public sealed class SavingLifeTests : LifeTest
{
    const string NotSaved = "city_not_saved_message", SavedAgain = "city_saved_again_message";

    bool isToldAtStart;

    [Fact]
    public void WhoseDiskIsFullHearsOfItOnceInEachSessionAndLosesNothing()
    {
        ExpectsErrors = true;
        var file = Path.Combine(ServerFolder, $"{Account.Id}.account");
        var obstacle = Directory.CreateDirectory(file + ".new");
        Do("OnCollect", 1);
        Pass(20); // nobody listens yet
        SavingWatch.Run(() => Server.UnwritableFolder).LogFailure(this);

        PopupManager.instance!.Add(PopupManager.PopupType.dailyReward);
        Pass(3);
        Assert.False(IsTold(NotSaved), "He is asked something else.");
        PopupManager.instance.RemoveAll();
        Pass(3);
        Assert.True(IsTold(NotSaved));
        Pass(3);
        Assert.False(IsTold(NotSaved), "He knows.");
        Reload();
        Assert.True(isToldAtStart);

        obstacle.Delete(); // he does nothing more in the game
        Pass(5);
        Assert.True(IsTold(SavedAgain));
        var saved = ThriftCodec.FromBytes<AccountData>(File.ReadAllBytes(file)).Player;
        // The event from the time of the full disk has number 1 and must be in the file, which has
        // to equal the account in memory.
        Assert.Equal((1, ThriftCodec.ToJson(Account)), (saved.LastSequenceNumber, ThriftCodec.ToJson(saved)));
    }

    protected override void TakePresents()
    {
        // Asked during the start itself, before the base class goes on with its presents.
        isToldAtStart = IsTold(NotSaved);
        base.TakePresents();
    }

    /// <summary>Closes what tells him.</summary>
    static bool IsTold(string text)
    {
        var isTold = App.Scenes.FindAll<TextLocalization>().Any(label => label.localizationKey == text);
        if (isTold)
            PopupManager.instance!.RemoveAll();
        return isTold;
    }
}
