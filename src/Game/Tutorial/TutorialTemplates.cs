namespace Pellorin.Tutorial;

/// <summary>What the tutorial shows.</summary>
static class TutorialTemplates
{
    public static void Register()
    {
        Templates.Add("UI_Pointer", UIArrow.Build);
        Templates.Add("World_Pointer", WorldArrow.Build);
    }
}
