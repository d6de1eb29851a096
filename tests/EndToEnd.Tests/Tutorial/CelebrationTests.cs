/*
 * Checks when the mentor explains a milestone: a full warehouse, an upgraded animal or a trade
 * building that opens. Each test prepares the account, calls StartGame so that the session begins
 * from it, triggers the milestone and lets time pass. Message then tells which text is on screen,
 * and Read goes on to the next one.
 */
namespace Pellorin.EndToEnd;

public sealed class CelebrationTests() : GameplayTest(isNew: true)
{
    /// <summary>
    /// Is null while no SimpleMentorPopup is open, so the tests use null to check that the mentor
    /// is silent.
    /// </summary>
    static string? Message =>
        App.Scenes.Find<SimpleMentorPopup>()?.SceneObject.GetInChildren<AnimatedText>()!.Get<TextLocalization>()!.localizationKey;

    [Fact]
    public void Milestones_are_explained_in_turn_and_a_full_warehouse_only_once_ever()
    {
        Account.TutorStep = "finished"; // Otherwise the messages would wait for the tutorial.
        StartGame();
        var animal = SceneManager.instance!.mapElements.GetAll(MapElement.Type.rabbit).OfType<Building>().First();
        Player.money = 1_000_000;
        // Two alerts must still give a single pair of messages: the text that follows this pair
        // has to be the one about the upgrade.
        GUIUtils.ShowStorageOverFlowAlert();
        GUIUtils.ShowStorageOverFlowAlert();
        Assert.True(animal.Upgrade(0));
        Pass(1.2);
        Assert.Null(Message);
        CameraPan.instance!.lockForProductDrag = true; // The player is still harvesting.
        Pass(2);
        Assert.Null(Message);
        CameraPan.instance.lockForProductDrag = false;
        Pass(4);
        Assert.Equal("storage_full_training_message_1", Message);
        Read();
        Assert.Equal("storage_full_training_message_2", Message);
        Read();
        Pass(1.5);
        Assert.Equal("animal_upgrade_message_1", Message);
        Read();
        Assert.Equal("animal_upgrade_message_2", Message);
        Read(() => Touch(new Vector2(20, 360))); // A touch beside the popup also continues.
        Pass(3);
        Assert.Null(Message);

        Pass(20);
        StartGame();
        GUIUtils.ShowStorageOverFlowAlert();
        Pass(3);
        Assert.Null(Message);
    }

    [Fact]
    public void A_message_about_a_milestone_waits_until_the_mentor_has_introduced_the_new_level()
    {
        (Account.Level, Account.Xp, Account.TutorStep) = (4, 200, "task_levelup_third");
        StartGame();
        // Full experience starts the celebration of the next level, so the alert has to wait
        // behind the popup with the OK button and the mentor's introduction.
        Player.xp = Player.maxXp;
        GUIUtils.ShowStorageOverFlowAlert();
        Pass(5);
        Click("ok_button");
        Pass(10);
        Assert.IsType<MentorPopup>(Assert.Single(PopupManager.instance!.openPopups));
        Touch(new Vector2(640, 500));
        Pass(2);
        TapAt(SceneManager.instance!.mapElements.GetAll(MapElement.Type.caravansary)[0]);
        Pass(2);
        Assert.Equal("storage_full_training_message_1", Message);
    }

    [Theory]
    [InlineData(MapElement.Type.tradeCenter, "tradecenter_celebration_message")]
    [InlineData(MapElement.Type.harbor, "coop_open_message_1")]
    public void A_building_for_trade_is_explained_when_it_opens(MapElement.Type type, string message)
    {
        (Account.Level, Account.TutorStep) = (12, "wait_opening_harbor");
        StartGame();
        (Player.money, Player.population) = (1_000_000, 1000);
        foreach (var item in Player.storage.allKeis)
            Player.storage.Increase(item, 10);
        Assert.True(SceneManager.instance!.mapElements.GetAll(type).OfType<Building>().Single().Upgrade(0));
        Pass(2);
        Assert.Equal(message, Message);
    }

    /// <summary>
    /// Continues to the next message. This may take two clicks, because the first one only completes a text that is still appearing.
    /// </summary>
    void Read(Action? goOn = null)
    {
        var read = Message;
        // Message is compared again after each click, so the second click is left out once the
        // text has changed. Otherwise it could skip the next message.
        for (var click = 0; click < 2 && Message == read; click++)
        {
            (goOn ?? (() => Click("ok_button")))();
            Pass(0.7);
        }
    }
}
