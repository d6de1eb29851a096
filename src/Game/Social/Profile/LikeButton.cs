namespace Pellorin.Social;

/// <summary>The button with which the player likes a visited city, or removes the like again.</summary>
public sealed class LikeButton : LoadingStateHandler
{
    readonly TextLocalization likeText = new();
    readonly Picture heart = new() { PreservesAspect = true, CatchesTouches = false };

    public static SceneObject Build()
    {
        var like = new LikeButton();
        return new(nameof(LikeButton), new Box(150, 68))
        {
            like, Kit.Picture("counter"), new Button(like.Toggle),
            new SceneObject("Heart", Box.At(0, 0, 62, 62, Anchor.Left)) { like.heart },
            new SceneObject("Likes", Box.Fill(new(66, 4, 14, 6))) { Kit.Caption(26), like.likeText },
        };
    }

    /// <summary>Updates the heart icon and the number of likes that the visited city has received.</summary>
    /// <remarks>During a visit, the data of the current player is that of the city's owner.</remarks>
    public void SetAppearance()
    {
        heart.Sprite = Kit.Sprite(_player.didILikeThisCity ? "heart" : "unliked-heart-icon");
        likeText.SetText(false, Kit.Number(_player.likesReceivedTotal));
    }

    protected override Task OnMapLoaded()
    {
        SetAppearance();
        return base.OnMapLoaded();
    }

    void Toggle()
    {
        _player.likesReceivedTotal += _player.didILikeThisCity ? -1 : 1;
        _player.didILikeThisCity = !_player.didILikeThisCity;
        SetAppearance();
        App.Tweens.StopPunches(heart.SceneObject);
        App.Tweens.PunchScale(heart.SceneObject, new(0.4f, 0.4f, 0), 0.5f);
        _soundManager.Play(_player.didILikeThisCity ? "like" : "unlike", ResourceManager.AudioType.others, 0.8f, stopOtherSounds: true,
            normalize: true);
        AnalyticController.Instance.LogEvent("Like");
        SocialRequest.Post(AppConfig.DEF_LIKE_URL, null, (AppConfig.DEF_TARGET_PLAYER_ID, _player.id.ToString()),
            ("toggle", _player.didILikeThisCity ? "1" : "0"));
    }
}
