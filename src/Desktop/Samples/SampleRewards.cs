/*
 * Projects two points of the current camera view onto the ground and starts the animations from
 * there without waiting for one another; what goes through the local function Win is also added to
 * the player's resources.
 */
using System.Numerics;

namespace Pellorin.Desktop;

/// <summary>Shows the animations of rewards and of spent items, all at the same time.</summary>
static class SampleRewards
{
    public static void Fly()
    {
        var player = Player.instance!;
        var view = WorldCamera.Main!.View;
        // Fractions of the view's size keep the point inside the window: a 1000 by 500 view gives
        // (300, 150).
        var house = view.ToGround(new(view.Width * 0.3f, view.Height * 0.3f));
        var site = view.ToGround(new(view.Width * 0.75f, view.Height * 0.4f));
        Win(Resource.Type.money, 250, house, delay: 0.2f);
        Win(Resource.Type.carrot, 4, house);
        // The offset keeps the gems from starting exactly where the carrots do.
        Win(Resource.Type.gem, 3, house + new Vector3(0.5f, 0, 0.5f));
        GUIAnimator.Reward(Resource.Type.rank1RewardToken, 1, default, duration: 0.4f);
        GUIAnimator.ReduceOneByOne(
            [new(nameof(Resource.Type.brick), 3), new(nameof(Resource.Type.rope), 12)], site, duration: 1, is3D: true);

        void Win(Resource.Type type, int count, Vector3 place, float delay = 0)
        {
            player.AddResource(new((int)type, count), Player.ResourceUpdateEvent.Gift, "");
            GUIAnimator.AchieveOneByOne(type, count, place, duration: 1.2f, delay, is3D: true);
        }
    }
}
