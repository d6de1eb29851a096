namespace Pellorin.Ui;

/// <summary>Plays a sound when the player clicks the button on the same object.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class ButtonSound(string audioClip = "log-info") : Component
{
    protected override void OnStarted() => Get<Button>()?.Clicked += () =>
        SoundManager.instance?.Play(audioClip, ResourceManager.AudioType.others, 1, stopOtherSounds: false, normalize: false);
}
