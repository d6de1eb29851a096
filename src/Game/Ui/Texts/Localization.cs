using System.Net;
using System.Text;

namespace Pellorin.Ui;

/// <summary>Provides the texts of the game in the player's language.</summary>
/// <remarks>
/// The text catalog comes from the server, which has the newest texts, from the local copy of the server's last catalog, or from the files
/// of the game.
/// </remarks>
public sealed class Localization : DravelObject
{
    /// <summary>The languages into which the game is translated.</summary>
    /// <remarks>The catalog files have the same names.</remarks>
    public enum Locales { none, fa_IR, en_US, da_DA, ar_SA, de_DE, es_ES, fr_FR, ja_JP, ko_KR, ru_RU, it_IT }

    public delegate void Complete();

    readonly LocalizationData localizationData = new();
    EnhancedCatalog? catalog;
    Locales catalogLocale;

    public static Localization? instance => Single<Localization>.Instance;

    /// <summary>The languages for which the game contains a catalog file.</summary>
    public static IEnumerable<Locales> Shipped => Enum.GetValues<Locales>().Where(language => File.Exists(PathOf(language)));

    public event Complete? LoadComplete;

    /// <summary>The language that the player has chosen, or a default language if the player has not chosen any.</summary>
    /// <remarks>After a change, the texts appear in the new language at the next load.</remarks>
    public Locales locale
    {
        get
        {
            var chosen = UserPrefs.GetString(UserPrefs.prefKey.def_lang);
            if (chosen == "")
                return DeviceLocale;
            if (Enum.TryParse<Locales>(chosen, out var known) && Enum.IsDefined(known))
                return known;
            Qeltlogger.LogException(new FormatException($"'{chosen}' is no language of the game."));
            return Locales.fa_IR;
        }
        set => UserPrefs.SetString(UserPrefs.prefKey.def_lang, value.ToString());
    }

    public bool isRTL => locale is Locales.fa_IR or Locales.ar_SA;
    public bool isLTR => !isRTL;

    /// <summary>Whether the player's language needs joined letters and its own digits, as Persian and Arabic do.</summary>
    public bool shouldReshape => isRTL;

    public string direction => isRTL ? "rtl" : "ltr";
    public bool loaded => catalog != null;

    /// <summary>The default language for players who have not chosen a language.</summary>
    /// <remarks>
    /// This is the language of the device in versions for Google Play, except in the time zone of the game's home country. In all other
    /// cases, it is Persian.
    /// </remarks>
    static Locales DeviceLocale
    {
        get
        {
            var market = AppController.instance?.market;
            var isWorldwide = market is AppConfig.Market.GooglePlay or AppConfig.Market.GooglePlayZarinPal
                or AppConfig.Market.BrackwynGooglePlay or AppConfig.Market.BrackwynGooglePlayZarinPal;
            if (!isWorldwide || AppConfig.isMyCountryTimezone())
                return Locales.fa_IR;
            var language = App.Platform.Device.Locale.Split('-', '_')[0];
            return language switch
            {
                "ar" => Locales.ar_SA,
                "da" => Locales.da_DA,
                "de" => Locales.de_DE,
                "es" => Locales.es_ES,
                "fr" => Locales.fr_FR,
                "ja" => Locales.ja_JP,
                "ko" => Locales.ko_KR,
                "ru" => Locales.ru_RU,
                "it" => Locales.it_IT,
                _ => Locales.en_US,
            };
        }
    }

    /// <summary>Starts to load the texts in the player's language from the server or, without a server, from local files.</summary>
    /// <remarks>Local files are loaded before the method returns.</remarks>
    public void FetchData(AppConfig.Connection connection)
    {
        Fonts.HasPersianDigits = locale != Locales.ar_SA;
        if (connection != AppConfig.Connection.serverLess)
            GetLocalizationIfNotCache().LogFailure(this);
        else if (catalog != null && catalogLocale == locale || LoadCached() || LoadShipped())
            LoadComplete.Raise(handler => handler());
    }

    /// <summary>
    /// Returns the translated text with the given key and inserts the arguments, or returns the key itself if there is no text.
    /// </summary>
    /// <remarks>Can be called from any thread.</remarks>
    public string GetString(string key, params object?[] args)
    {
        try
        {
            var text = NumberPlaceholders(catalog!.GetString(key));
            return args.Length > 0 ? string.Format(text, args) : text;
        }
        catch (Exception error)
        {
            App.MainThread.Run(() => NoteFailure(key, error));
            return key;
        }
    }

    public bool HasValueForKey(string key) => catalog?.HasValueForKey(key) == true;

    /// <summary>
    /// Finds the last key in a series of numbered keys, such as "hint1" and "hint2", and returns whether the series exists.
    /// </summary>
    public bool GetIndexedKeysEndIndex(string keyPrefix, int startIndex, out int endIndex)
    {
        endIndex = startIndex;
        if (!HasValueForKey(keyPrefix + startIndex))
            return false;
        while (HasValueForKey(keyPrefix + (endIndex + 1)))
            endIndex++;
        return true;
    }

    /// <summary>Replaces the digits in a text with those of the player's language.</summary>
    /// <param name="extended">
    /// Whether to use the Persian instead of the Arabic digits. For languages that are read from left to right, whether to use subscript
    /// digits.
    /// </param>
    public string GetNumbers(string number, bool extended)
    {
        var zero = isRTL ? extended ? '۰' : '٠' : extended ? '₀' : '0';
        return zero == '0' ? number : string.Create(number.Length, (number, zero), static (digits, from) =>
        {
            for (var i = 0; i < digits.Length; i++)
                digits[i] = char.IsAsciiDigit(from.number[i]) ? (char)(from.number[i] - '0' + from.zero) : from.number[i];
        });
    }

    public string GetNumbers(float number, bool extended) => GetNumbers(number.ToString(), extended);

    public string GetIntegralNumber(long number, bool extended) => GetNumbers(number.ToString("n0"), extended);

    /// <summary>Replaces each "#" in a text with a numbered placeholder for an argument, such as "{0}".</summary>
    /// <remarks>In a formatting tag, "#" belongs to a color and stays.</remarks>
    static string NumberPlaceholders(string text)
    {
        if (!text.Contains('#'))
            return text;
        var numbered = new StringBuilder();
        var (isTag, next) = (false, 0);
        foreach (var letter in text)
        {
            isTag = letter == '<' || isTag && letter != '>';
            if (letter == '#' && !isTag)
                numbered.Append('{').Append(next++).Append('}');
            else
                numbered.Append(letter);
        }
        return numbered.ToString();
    }

    void NoteFailure(string key, Exception error)
    {
        if (AppController.instance?.developmentMode == true)
            Qeltlogger.LogWarning($"Localization key {key} not found in {locale}\n{error.Message}");
    }

    /// <summary>Uses the given text catalog, which comes from the server, for all texts of the game.</summary>
    /// <remarks>
    /// The catalog that is part of the game provides the texts that the server does not have yet after an update of the game.
    /// </remarks>
    void Install(EnhancedCatalog sent, Locales language)
    {
        sent.Fallback = ReadShipped(language);
        (catalog, catalogLocale) = (sent, language);
    }

    bool LoadCached()
    {
        Qeltlogger.Log("Try loading localization data from local...");
        if (LocalizationLocalCache.Language != locale.ToString()
            || LocalizationLocalCache.GetLatestLocalizationHashIfExists().Catalog is not { } cached)
            return false;
        Install(cached, locale);
        return true;
    }

    bool LoadShipped()
    {
        Qeltlogger.Log("Couldn't Load localization data from cache. Will load fFrom StreamingAssets instead.");
        if (ReadShipped(locale) is not { } shipped)
            return false;
        (catalog, catalogLocale) = (shipped, locale);
        return true;
    }

    /// <summary>Reads the text catalog for the given language from the files of the game.</summary>
    /// <remarks>Texts that are missing in this language are in English.</remarks>
    static EnhancedCatalog? ReadShipped(Locales language)
    {
        var english = language == Locales.en_US ? null : ReadFile(Locales.en_US);
        if (ReadFile(language) is not { } texts)
            return english;
        texts.Fallback = english;
        return texts;
    }

    static EnhancedCatalog? ReadFile(Locales language)
    {
        try
        {
            return new(File.ReadAllBytes(PathOf(language)));
        }
        catch (Exception error)
        {
            Qeltlogger.Log("Can't read localization file from streamingassets, error : " + error.Message);
            return null;
        }
    }

    static string PathOf(Locales language) => Path.Combine(App.Platform.ContentFolder, "locale", $"{language}.mo");

    async Task GetLocalizationIfNotCache()
    {
        try
        {
            var language = locale;
            var parameters = Toolbox.ConvertDicToKeyValueString(new()
            {
                ["type"] = "gettextThrift",
                ["lang"] = language.ToString(),
                ["hash"] = LocalizationLocalCache.GetLatestLocalizationHashIfExists().Hash ?? "",
            });
            var result = await SendRequestWrapper.SendAsync(_appController.baseURL + AppConfig.DEF_LOCALIZATION_URL, parameters,
                Request.RequestType.POST, reloadOnServerFailure: true);
            if (result.response != HttpStatusCode.OK)
            {
                Qeltlogger.LogErrorFormat("Failed to load localization. ({0}, {1})", result.response, result.status);
                return;
            }
            localizationData.Data = null;
            ThriftCodec.Update(localizationData, result.data!);
            if (string.IsNullOrWhiteSpace(localizationData.Hash))
                Qeltlogger.LogError("Hash localization is empty!!");
            else
                Take(localizationData, language);
        }
        catch (Exception error)
        {
            Qeltlogger.LogErrorFormat("Failed to load localization: {0}", error);
        }
    }

    /// <summary>
    /// Installs the text catalog from the server's response, or the local copy if the server reports that the copy is up to date.
    /// </summary>
    void Take(LocalizationData answer, Locales language)
    {
        if (answer.Data is { } data)
        {
            Qeltlogger.Log("Load data localization from server...");
            // Read the new catalog first, because a damaged catalog must not replace a good copy.
            var sent = new EnhancedCatalog(data);
            LocalizationLocalCache.SaveLocalization(data, answer.Hash, language.ToString());
            Install(sent, language);
        }
        else if (LocalizationLocalCache.GetLatestLocalization().Catalog is { } cached)
            Install(cached, language);
        else
            Qeltlogger.LogError("localizaion dosn't load from local too!!! ");
        LoadComplete.Raise(handler => handler());
    }
}
