namespace Pellorin.Social;

/// <summary>A progress bar with the score of the player's tribe in the ship race, and with the chests that the tribe can earn.</summary>
/// <remarks>A touch opens a tooltip about the chests.</remarks>
public sealed class CoopRewardProgressbar : DravelObject
{
    const float ChestSize = 62;

    readonly CustomSlider slider = new();
    readonly TextLocalization score = new();
    SceneObject chestHolder = null!;
    CoopRewardProgressbarData data = new(0, 0, []);
    List<ProgressbarChestItemRenderer> chests = [];
    bool initialized;

    /// <summary>The image of the best chest that the tribe has earned so far.</summary>
    public Picture chestImage { get; } = new() { PreservesAspect = true };

    public static SceneObject Build(CoopRewardProgressbar bar)
    {
        var line = Kit.Bar(bar.slider, -26); // The bar is narrower than its parent, because the last chest needs space beside it.
        line.Box.AnchorMin = new(0, 0);
        line.Box.AnchorMax = new(1, 0);
        line.Box.AnchoredPosition = new(-13, 22);
        bar.slider.label = null;
        line.Find("Text")!.Destroy();
        line.Add(new CanvasGroup { CatchesTouches = false }); // Touches must pass through the bar to open the tooltip about the chests.
        return new("Progress", Box.Fill())
        {
            bar, new CoopChestTooltipTrigger(),
            new Row { Spacing = 14, Align = Anchor.Center },
            new SceneObject("Best", new Box(84, 92))
            {
                new SceneObject("Chest", Box.Fill(new(0, 0, 0, 10))) { bar.chestImage },
                new SceneObject("Score", Box.Bottom(36)) { Kit.Caption(27), bar.score },
            },
            new SceneObject("Way", Box.Fill())
            {
                line,
                // These margins align each chest with the end of the filled part when the tribe reaches the chest's score.
                (bar.chestHolder = new("Chests", Box.Fill(new(31, 0, 31, 34)))),
            },
        };
    }

    public CoopRewardProgressbarData GetData() => data;

    /// <summary>Makes the next call of <see cref="SetData(CoopRewardProgressbarData)"/> replace the displayed chests.</summary>
    /// <remarks>This is necessary when another ship race starts, because its chests may differ.</remarks>
    public void InvalidData() => initialized = false;

    public void SetData(CoopRewardProgressbarData data)
    {
        this.data = data;
        if (!initialized)
            Initialize();
        SetData(data.currentScore);
    }

    public void SetData(int currentScore)
    {
        var shown = currentScore == 1 ? 0 : currentScore;
        data = data with { currentScore = shown };
        slider.value = shown;
        score.SetText(false, Kit.Number(shown));
        score.SceneObject.Active = shown != 0;
        var obtained = FindObtainedChestIndex();
        var sprite = Kit.Sprite($"chest-{Math.Max(0, obtained) + 1}");
        if (obtained >= 0 && (chestImage.Alpha < 1 || chestImage.Sprite != sprite))
        {
            App.Tweens.Stop(chestImage.SceneObject);
            App.Tweens.PunchScale(chestImage.SceneObject, new(0.15f, 0.15f, 0), 0.3f);
        }
        (chestImage.Sprite, chestImage.Alpha) = (sprite, obtained < 0 ? 0.5f : 1);
    }

    /// <summary>Returns the index of the best chest that the tribe has earned, or -1 if the tribe has not earned any.</summary>
    public int FindObtainedChestIndex()
    {
        var obtained = data.chestScores.FindAll(chest => chest <= data.currentScore);
        return obtained.Count == 0 ? -1 : data.chestScores.IndexOf(obtained.Max());
    }

    void Initialize()
    {
        chests.ForEach(chest => chest.SceneObject.Destroy());
        chests = data.chestScores.Select((chestScore, index) =>
        {
            var view = ProgressbarChestItemRenderer.Build(index, (float)chestScore / Math.Max(1, data.maxScore), ChestSize);
            chestHolder.Add(view);
            var chest = view.Get<ProgressbarChestItemRenderer>()!;
            chest.SetData(chestScore);
            return chest;
        }).ToList();
        slider.Max = Math.Max(1, data.maxScore);
        initialized = true;
    }
}
