namespace Pellorin.Tutorial;

/// <summary>The third page of the opening story, about the animals' DNA that was saved from the storm.</summary>
public sealed class InitialStory3() : InitialStory2(3);
