namespace Pellorin.Ui;

/// <summary>Displays images of buildings outside the city, such as on menu cards and screens.</summary>
public static class MapElementImages
{
    extension(SkeletonGraphic picture)
    {
        /// <summary>Displays the image of a building or another map element with the given type name and skin.</summary>
        /// <remarks>The element looks as in the city. Displays nothing if its type has no image.</remarks>
        /// <param name="skin">The name of the skin, such as "level-2" or "menu". A type without this skin uses its default skin.</param>
        public void ShowMapElement(string kind, string skin = "menu")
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
