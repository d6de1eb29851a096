namespace Pellorin.Tutorial;

/// <summary>The tutorial's steps, start-up popups and settings. The steps and popups come from the game rules.</summary>
public sealed class TrainingData
{
    /// <summary>The game asks only players above this level for a rating.</summary>
    public int minLevelRequestRate = 5;

    /// <summary>The maximum number of times that the game asks the player for a rating.</summary>
    public int maxRequestCountRate = 8;

    /// <summary>The tutorial steps, in the order in which the player goes through them.</summary>
    /// <remarks>
    /// Setting the steps also fills the dictionary <see cref="steps"/>, so two steps with the same key cause an exception.
    /// </remarks>
    public TrainingStep[] traningSteps
    {
        get;
        set => steps = (field = value).ToDictionary(step => step.key);
    } = [];

    /// <summary>The tutorial steps by key.</summary>
    /// <remarks>While the tutorial runs, it adds temporary steps, such as an arrow at a ripe field.</remarks>
    public Dictionary<string, TrainingStep> steps { get; private set; } = [];

    public TrainingEvent[] events = [];

    /// <summary>Loads the tutorial for this version of the game from the game rules.</summary>
    /// <remarks>Throws an exception if two steps have the same key.</remarks>
    public static TrainingData Load()
    {
        var version = Version.Parse(AppController.instance!.bundleVersion);
        var question = new ExecutionContext("tutorialLogic", arguments:
            [("clientVersionMajor", version.Major), ("clientVersionMinor", version.Minor), ("clientVersionBuild", version.Build)]);
        return new()
        {
            traningSteps = [.. Ask("@tutorialStepsForVersion", TrainingStep.Read)],
            events = [.. Ask("@tutorialEvents", TrainingEvent.Read)],
        };

        IEnumerable<T> Ask<T>(string name, Func<OrderedDictionary<string, Variant>, T> read) =>
            ScriptEngine.instance!.GetVariable(name, question).AsMap!.Values.Select(value => read(value.AsMap!));
    }
}
