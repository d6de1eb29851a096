namespace Pellorin.Tutorial;

/// <summary>What was saved.</summary>
public sealed class InitialStory3() : InitialStory2(3);
