namespace Pellorin.Tutorial;

/// <summary>The tutorial's steps, start-up popups and settings. The steps and popups come from the game rules.</summary>
public sealed class TrainingData
{
    /// <summary>The highest player level at which the game does not ask for a rating yet.</summary>
    public int minLevelRequestRate = 5;

    /// <summary>The maximum number of times that the game asks the player for a rating.</summary>
    public int maxRequestCountRate = 8;

    /// <summary>
    /// The tutorial steps, in the order in which the player goes through them. Setting them also fills the dictionary of steps, so two
    /// steps with the same key are an error.
    /// </summary>
    public TrainingStep[] traningSteps
    {
        get;
        set => steps = (field = value).ToDictionary(step => step.key);
    } = [];

    /// <summary>The tutorial steps by key. While the tutorial runs, it adds temporary steps, such as an arrow at a ripe field.</summary>
    public Dictionary<string, TrainingStep> steps { get; private set; } = [];

    public TrainingEvent[] events = [];

    /// <summary>
    /// Loads the tutorial for this version of the game from the game rules. Throws an exception if two steps have the same key.
    /// </summary>
    public static TrainingData Load()
    {
        var version = Version.Parse(AppController.instance!.bundleVersion);
        var question = new ExecutionContext("tutorialLogic");
        question.Arguments["clientVersionMajor"] = new(version.Major);
        question.Arguments["clientVersionMinor"] = new(version.Minor);
        question.Arguments["clientVersionBuild"] = new(version.Build);
        return new()
        {
            traningSteps = [.. Ask("@tutorialStepsForVersion", TrainingStep.Read)],
            events = [.. Ask("@tutorialEvents", TrainingEvent.Read)],
        };

        IEnumerable<T> Ask<T>(string name, Func<OrderedDictionary<string, Variant>, T> read) =>
            ScriptEngine.instance!.GetVariable(name, question).AsMap!.Values.Select(value => read(value.AsMap!));
    }
}
