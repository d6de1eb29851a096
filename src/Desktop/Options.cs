using Pellorin.LocalServer;

namespace Pellorin.Desktop;

/// <summary>The options of the command line.</summary>
sealed record Options
{
    static readonly string[] languages = [.. Localization.Shipped.Select(language => language.ToString())];

    /// <summary>The description of all options, which the option --help displays.</summary>
    /// <remarks>The script ./play displays the same text itself, because the game may not have been built yet.</remarks>
    public static string Help
    {
        get
        {
            using var text = new StreamReader(typeof(Options).Assembly.GetManifestResourceStream("Options.txt")!);
            return text.ReadToEnd().Replace("./play", Path.GetFileName(Environment.ProcessPath));
        }
    }

    /// <summary>The size of the window in pixels. If null, it depends on the screen, or is fixed for a screenshot.</summary>
    public (int Width, int Height)? Size { get; init; }

    /// <summary>The language of the game, such as "en_US". If null, the language that was chosen last.</summary>
    public string? Language { get; init; }

    /// <summary>The folder for the game's files. If null, the usual folder of the operating system.</summary>
    public string? DataFolder { get; init; }

    /// <summary>The PNG file for a screenshot, after which the game exits. If null, the game runs normally.</summary>
    public string? Screenshot { get; init; }

    /// <summary>Whether the screenshot is of the loading page instead of the city.</summary>
    public bool AtLoading { get; init; }

    /// <summary>The name of the popup or screen to open with sample data. If null, the game runs normally.</summary>
    public string? Show { get; init; }

    /// <summary>The city with which a new player starts: "Island", or the large sample city "Pellorin".</summary>
    public string City
    {
        get => field ?? (Screenshot != null || Show != null ? GameContent.SampleCity : GameContent.NewCity);
        init;
    }

    public bool WantsHelp { get; init; }
    public string Link { get; init; } = "";

    /// <summary>Whether a game that is already running can handle these options.</summary>
    /// <remarks>It can open a link, but all other options apply only when a game starts.</remarks>
    public bool SuitsRunningGame => this with { DataFolder = null, Link = "" } == new Options();

    public static Options Parse(IEnumerable<string> arguments)
    {
        var options = new Options();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out var name))
        {
            string Value() => rest.TryDequeue(out var value) ? value : throw new ArgumentException($"The option {name} needs a value");

            string OneOf(params string[] choices) => Value() is var value && choices.Contains(value) ? value
                : throw new ArgumentException($"Unknown value \"{value}\" for {name}. Possible values: {string.Join(", ", choices)}");

            options = name switch
            {
                "--size" => options.WithSize(Value()),
                "--language" => options with { Language = OneOf(languages) },
                "--data" => options with { DataFolder = Path.GetFullPath(Value()) },
                "--screenshot" => options with { Screenshot = Path.GetFullPath(Value()) },
                "--city" => options with { City = OneOf(GameContent.NewCity, GameContent.SampleCity) },
                "--at" => options with { AtLoading = OneOf("loading") == "loading" },
                "--show" => options with { Show = OneOf(Showcase.Names) },
                "--help" => options with { WantsHelp = true },
                _ when name.StartsWith("pellorin://", StringComparison.Ordinal) => options with { Link = name },
                _ => throw new ArgumentException($"Unknown option \"{name}\""),
            };
        }
        return options;
    }

    Options WithSize(string text)
    {
        if (text.Split('x') is [var width, var height] && int.TryParse(width, out var w) && int.TryParse(height, out var h)
            && w is >= 320 and <= 7680 && h is >= 200 and <= 4320)
            return this with { Size = (w, h) };
        throw new ArgumentException($"\"{text}\" is not a valid window size. Example: --size 1280x720");
    }
}
