namespace Pellorin.Tutorial;

/// <summary>The tutorial as the rules describe it.</summary>
public sealed class TrainingData
{
    /// <summary>Up to this level nobody is asked to rate the game.</summary>
    public int minLevelRequestRate = 5;

    /// <summary>After so many requests nobody is asked any more.</summary>
    public int maxRequestCountRate = 8;

    /// <summary>In their order.</summary>
    public TrainingStep[] traningSteps
    {
        get;
        set => steps = (field = value).ToDictionary(step => step.key);
    } = [];

    /// <summary>By key; the tutorial adds some as it goes.</summary>
    public Dictionary<string, TrainingStep> steps { get; private set; } = [];

    public TrainingEvent[] events = [];

    /// <summary>Reads the steps for this version of the game. Two steps with one key are an error.</summary>
    public static TrainingData Load()
    {
        var version = Version.Parse(AppController.instance!.bundleVersion);
        var question = new ExecutionContext("tutorialLogic");
        question.Arguments["clientVersionMajor"] = new(version.Major);
        question.Arguments["clientVersionMinor"] = new(version.Minor);
        question.Arguments["clientVersionBuild"] = new(version.Build);
        return new() { traningSteps = [.. Ask("@tutorialStepsForVersion", TrainingStep.Read)], events = [.. Ask("@tutorialEvents", TrainingEvent.Read)] };

        IEnumerable<T> Ask<T>(string name, Func<OrderedDictionary<string, Variant>, T> read) =>
            ScriptEngine.instance!.GetVariable(name, question).AsMap!.Values.Select(value => read(value.AsMap!));
    }
}
