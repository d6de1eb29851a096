namespace Pellorin.Tutorial;

/// <summary>What the player has come for.</summary>
public sealed class InitialStory4() : InitialStory2(4);
