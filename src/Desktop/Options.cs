using Pellorin.LocalServer;

namespace Pellorin.Desktop;

/// <summary>What the command line asks for.</summary>
sealed record Options
{
    static readonly string[] languages = [.. Localization.Shipped.Select(language => language.ToString())];

    /// <summary>./play shows the same text before there is a program.</summary>
    public static string Help
    {
        get
        {
            using var text = new StreamReader(typeof(Options).Assembly.GetManifestResourceStream("Options.txt")!);
            return text.ReadToEnd().Replace("./play", Path.GetFileName(Environment.ProcessPath));
        }
    }

    /// <summary>The window's; without it, what suits the screen.</summary>
    public (int Width, int Height)? Size { get; init; }
    public string? Language { get; init; }
    public string? DataFolder { get; init; }
    public string? Screenshot { get; init; }
    public bool AtLoading { get; init; }
    public string? Show { get; init; }
    /// <summary>Where a new player begins.</summary>
    public string City
    {
        get => field ?? (Screenshot != null || Show != null ? GameContent.SampleCity : GameContent.NewCity);
        init;
    }

    public bool WantsHelp { get; init; }
    public string Link { get; init; } = "";

    /// <summary>The rest is for a game that begins.</summary>
    public bool SuitsRunningGame => this with { DataFolder = null, Link = "" } == new Options();

    public static Options Parse(IEnumerable<string> arguments)
    {
        var options = new Options();
        var rest = new Queue<string>(arguments);
        while (rest.TryDequeue(out var name))
        {
            string Value() => rest.TryDequeue(out var value) ? value : throw new ArgumentException($"{name} needs a value");

            string OneOf(params string[] choices) => Value() is var value && choices.Contains(value) ? value
                : throw new ArgumentException($"{name} takes {string.Join(" or ", choices)}, not \"{value}\"");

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
                _ => throw new ArgumentException($"there is no option \"{name}\""),
            };
        }
        return options;
    }

    Options WithSize(string text)
    {
        if (text.Split('x') is [var width, var height] && int.TryParse(width, out var w) && int.TryParse(height, out var h)
            && w is >= 320 and <= 7680 && h is >= 200 and <= 4320)
            return this with { Size = (w, h) };
        throw new ArgumentException($"--size \"{text}\" is no size such as 1280x720");
    }
}
