namespace Pellorin.Tutorial;

/// <summary>Registers the templates of the tutorial's arrows.</summary>
static class TutorialTemplates
{
    public static void Register()
    {
        Templates.Add("UI_Pointer", UIArrow.Build);
        Templates.Add("World_Pointer", WorldArrow.Build);
    }
}
