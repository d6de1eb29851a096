namespace Pellorin.Tutorial;

/// <summary>The fourth and last page of the opening story, which tells the player what to do in the game.</summary>
public sealed class InitialStory4() : InitialStory2(4);
