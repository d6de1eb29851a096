/*
 * Shows one of three paper panels over a darkened window and reports the click that closes it.
 * Build creates the tree hidden; the Initialize methods supply the texts and go through Show,
 * which picks the panel, stores the callback and starts the delay. Until the delay ends,
 * canDismiss makes Dismiss ignore clicks. The panels share one callback and one flag, so a new
 * call replaces the box on display together with its callback, which is then not invoked.
 */
namespace Pellorin.Ui;

/// <summary>An information box that covers the whole window until the player clicks.</summary>
/// <remarks>The player can close the box only after a short delay. Nothing in the game uses this class.</remarks>
public sealed class BuildingInfoLightBox : Component
{
    readonly TextLocalization infoName = new(), info = new(), smallInfo = new(), alertInfo = new();
    readonly SkeletonGraphic infoSpine = new();
    /// <summary>
    /// Build assigns these while it assembles the tree, and Show needs all three, because it
    /// switches each panel on or off.
    /// </summary>
    SceneObject largeBox = null!, smallBox = null!, alertBox = null!;
    Action? dismiss;
    bool canDismiss;

    /// <summary>The delay in seconds before the player can close the information box.</summary>
    public float delayTime { get; init; } = 1;

    public static SceneObject Build()
    {
        var box = new BuildingInfoLightBox();
        return new(nameof(BuildingInfoLightBox), Box.Fill(), active: false)
        {
            box,
            new Picture(Kit.Night.WithAlpha(0.6f)),
            new Button(box.Dismiss) { PressedScale = 1 },
            (box.largeBox = Paper(
                Kit.Paragraph(box.infoName, 32), new("Thing", Box.Top(220)) { box.infoSpine }, Kit.Paragraph(box.info, 24))),
            (box.smallBox = Paper(Kit.Paragraph(box.smallInfo))),
            (box.alertBox = Paper(Kit.Icon("info", 56), Kit.Paragraph(box.alertInfo))),
        };
    }

    /// <summary>Opens the large information box with the image, name and description of the given building.</summary>
    public void InitializeBuildingInfo(string buildingName, Action? dismissCallback = null) => InitializeLargeBox(true, buildingName,
        buildingName + "_info", ResourceManager.GetSkeleton(buildingName, ResourceManager.SkeletonType.world), dismissCallback);

    /// <summary>
    /// The flag covers the name and the description alike, so both must be text keys or neither.
    /// </summary>
    public void InitializeLargeBox(bool localized, string infoNameKey, string infoKey, SkeletonData? infoSkeleton,
        Action? dismissCallback = null)
    {
        infoName.SetText(localized, infoNameKey, []);
        SetSkeleton(infoSkeleton);
        Show(largeBox, info, localized, infoKey, dismissCallback);
    }

    public void InitializeSmallBox(bool localized, string infoKey, Action? dismissCallback = null) =>
        Show(smallBox, smallInfo, localized, infoKey, dismissCallback);

    public void InitializeAlertBox(bool localized, string infoKey, Action? dismissCallback = null) =>
        Show(alertBox, alertInfo, localized, infoKey, dismissCallback);

    public void SetSkeleton(SkeletonData? skeleton) => infoSpine.Data = skeleton;

    void Show(SceneObject layout, TextLocalization text, bool localized, string key, Action? dismissCallback)
    {
        (dismiss, canDismiss) = (dismissCallback, false);
        foreach (var box in (SceneObject[])[largeBox, smallBox, alertBox])
            box.Active = box == layout;
        text.SetText(localized, key, []);
        SceneObject.Active = true;
        // Drop a delay that is still running from an earlier call. With a delay of 1 second and
        // calls at 0 and 0.6 seconds, the old timer would otherwise unlock the second box at 1.0
        // instead of 1.6 seconds.
        CancelDelay(DelayDelay);
        Delay(DelayDelay, delayTime);
    }

    void DelayDelay() => canDismiss = true;

    void Dismiss()
    {
        // A click before the delay ends is dropped, not remembered, so the player has to click
        // again.
        if (!canDismiss)
            return;
        dismiss?.Invoke();
        SceneObject.Active = false;
    }

    static SceneObject Paper(params SceneObject[] parts)
    {
        var paper = new SceneObject("Paper", new Box(640))
        {
            Kit.Picture("panel"),
            new Column { Padding = 48, Spacing = 20, Align = Anchor.Top },
        };
        foreach (var part in parts)
            paper.Add(part);
        return paper;
    }
}
