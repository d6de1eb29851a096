/*
 * Checks what repeated presses do to buttons in several parts of the game. Show brings up the
 * scene for a name and returns the button together with a function that counts the effect of a
 * press. The tests read that count before and after pressing: two touches at one place may raise
 * it by one only, while two clicks on a crate's button must raise it by two.
 */
using Pellorin.Desktop;

namespace Pellorin.LocalServer;

/// <summary>Nothing seems to happen at once, and so somebody presses again at the same place.</summary>
public sealed class ImpatienceTests : LifeTest
{
    [Theory]
    [InlineData("a name")]
    [InlineData("a brick")]
    [InlineData("a home's upgrade")]
    [InlineData("a crate")]
    [InlineData("a heart")]
    public void ASecondPressDoesNothingMore(string on)
    {
        var (button, count) = Show(on);
        // The place is stored before the first touch, because that touch may move or remove the
        // button, and the second one must land on the same spot.
        var (place, before) = (button.Box.WorldRectangle.Middle, count());
        Touch(place);
        Pass(0.6);
        Touch(place);
        // Gives a wrong second effect time to show up before counting.
        Pass(1);
        Assert.Equal(before + 1, count());
    }

    /// <summary>Who has seen that one is loaded means the next one, too.</summary>
    [Fact]
    public void CratesAreLoadedOneAfterAnother()
    {
        var (button, count) = Show("a crate");
        var before = count();
        Click(button);
        Click(button);
        Assert.Equal(before + 2, count());
    }

    /// <returns>What is pressed, and what a press makes one more.</returns>
    (SceneObject Button, Func<int> Count) Show(string what)
    {
        switch (what)
        {
            case "a name":
                return (ButtonOf<PlayerNameIndicator>(), () => PopupManager.instance!.openPopups.Count);
            case "a brick":
                SceneManager.instance!.CreateBuilding(new(AppController.instance!.assetsData.GetBuilding(MapElement.Type.lightGrayTile)!), inLoop: true);
                Pass(1);
                // Counts reported messages by their beginning, whatever follows the name.
                return (Shown("accept"), () => Told.Count(told => told.StartsWith("OnCreateStarted")));
            case "a home's upgrade":
                SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHut)[0].Select(holdSelect: false);
                Pass(1);
                // Both lambdas share this local variable. It starts at 0, so the test demands that
                // exactly one of the two touches raises Began.
                var presses = 0;
                InputManager.instance!.Began += (_, _) => presses++; // also those that the city gets
                return (App.Scenes.FindAll<TextLocalization>().Last(text => text.localizationKey == "upgrade_button").SceneObject, () => presses);
            case "a crate":
                Showcase.Open("ship");
                Pass(1);
                // Single throws unless exactly one row has the index 1, so the test cannot press a
                // wrong crate unnoticed.
                return (App.Scenes.FindAll<CoopShipLoadItemRenderer>().Single(row => row.index == 1).SceneObject.GetInChildren<Button>()!.SceneObject,
                    () => Told.Count(told => told.StartsWith("OnHarborLoadSlot")));
            default:
                GameManager.instance!.VisitMap("Sahar", flushEvents: true);
                // The visit loads over some time, and the button is looked up only once the other
                // map is there and its loader is gone.
                PassUntil(() => AppController.MAP_VISIT && AppController.instance!.loadingState == AppController.LoadingStates.loaderKilled);
                Pass(2);
                return (ButtonOf<LikeButton>(), () => Player.likesReceivedTotal);
        }
    }

    static SceneObject ButtonOf<T>() where T : Component => App.Scenes.Find<T>()!.SceneObject.GetInChildren<Button>()!.SceneObject;

    /// <summary>
    /// Several pictures can show the same sprite; the last one found is taken, and Last throws if
    /// there is none.
    /// </summary>
    static SceneObject Shown(string picture) => App.Scenes.FindAll<Picture>().Last(shown => shown.Sprite == Kit.Sprite(picture)).SceneObject;
}
