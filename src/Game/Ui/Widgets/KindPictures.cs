namespace Pellorin.Ui;

/// <summary>Buildings outside of the city: on cards and screens.</summary>
public static class KindPictures
{
    extension(SkeletonGraphic picture)
    {
        /// <summary>Shows a kind of thing as it stands in the city. One without a drawing shows nothing.</summary>
        /// <param name="kind">Its name.</param>
        /// <param name="skin">How it looks, if it has such a look: a level, or as in menus.</param>
        public void ShowKind(string kind, string skin = "menu")
        {
            picture.Data = ResourceManager.GetSkeleton(kind, ResourceManager.SkeletonType.world);
            if (picture is not { Skeleton: { } skeleton, Data: { } data, State: { } state })
                return;
            skeleton.SetSkin(data.HasSkin(skin) ? skin : SkeletonData.DefaultSkin);
            skeleton.SetToSetupPose();
            state.Set(0, "idle", loop: true);
            picture.Step(0);
        }
    }
}
