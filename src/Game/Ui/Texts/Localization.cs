using System.Net;
using System.Text;

namespace Pellorin.Ui;

/// <summary>
/// The text catalogue, and the language that people chose. Catalogues come from the server, which knows the newest texts,
/// from the copy of its last one, or from the game itself.
/// </summary>
public sealed class Localization : DravelObject
{
    /// <summary>The names are those of the catalogues' files, too.</summary>
    public enum Locales { none, fa_IR, en_US, da_DA, ar_SA, de_DE, es_ES, fr_FR, ja_JP, ko_KR, ru_RU, it_IT }

    public delegate void Complete();

    readonly LocalizationData localizationData = new();
    EnhancedCatalog? catalog;
    Locales catalogLocale;

    public static Localization? instance => Single<Localization>.Instance;

    /// <summary>Those that the game can be played in.</summary>
    public static IEnumerable<Locales> Shipped => Enum.GetValues<Locales>().Where(language => File.Exists(PathOf(language)));

    public event Complete? LoadComplete;

    /// <summary>The chosen language, or the device's. Texts follow at the next load.</summary>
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

    /// <summary>Texts need letters that join and Persian digits.</summary>
    public bool shouldReshape => isRTL;

    public string direction => isRTL ? "rtl" : "ltr";
    public bool loaded => catalog != null;

    /// <summary>The stores of the home country sell a Persian game, wherever the device is.</summary>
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

    /// <summary>Loads the texts that fit the connection; server-less ones are there at once.</summary>
    public void FetchData(AppConfig.Connection connection)
    {
        Fonts.HasPersianDigits = locale != Locales.ar_SA;
        if (connection != AppConfig.Connection.serverLess)
            GetLocalizationIfNotCache().LogFailure(this);
        else if (catalog != null && catalogLocale == locale || LoadCached() || LoadShipped())
            LoadComplete.Raise(handler => handler());
    }

    /// <summary>The text of a key with its arguments filled in, or the key itself when there is none. Any thread may ask.</summary>
    public string GetString(string key, params object?[] args)
    {
        try
        {
            var text = NumberPlaces(catalog!.GetString(key));
            return args.Length > 0 ? string.Format(text, args) : text;
        }
        catch (Exception error)
        {
            App.MainThread.Run(() => NoteFailure(key, error));
            return key;
        }
    }

    public bool HasValueForKey(string key) => catalog?.HasValueForKey(key) == true;

    /// <summary>Finds the last of the numbered keys prefix + start, prefix + start + 1 and so on.</summary>
    public bool GetIndexedKeysEndIndex(string keyPrefix, int startIndex, out int endIndex)
    {
        endIndex = startIndex;
        if (!HasValueForKey(keyPrefix + startIndex))
            return false;
        while (HasValueForKey(keyPrefix + (endIndex + 1)))
            endIndex++;
        return true;
    }

    /// <summary>Writes digits as the language does.</summary>
    /// <param name="number">May hold other characters, which stay.</param>
    /// <param name="extended">The Persian forms in place of the Arabic ones; elsewhere small low digits.</param>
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

    /// <summary>Translators write "#" for the next argument. In a tag it belongs to a colour.</summary>
    static string NumberPlaces(string text)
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

    /// <summary>Installs a catalogue of the server's. An update of the game may bring texts that it does not know yet.</summary>
    void Install(EnhancedCatalog sent, Locales language)
    {
        sent.Fallback = ReadShipped(language);
        (catalog, catalogLocale) = (sent, language);
    }

    bool LoadCached()
    {
        Qeltlogger.Log("Try loading localization data from local...");
        if (LocalizationLocalCache.Language != locale.ToString() || LocalizationLocalCache.GetLatestLocalizationHashIfExists().Catalog is not { } cached)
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

    /// <summary>The game's own texts. What a language lacks is said in English.</summary>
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

    /// <summary>Installs what the server sent, or the copy that it says is still current.</summary>
    void Take(LocalizationData answer, Locales language)
    {
        if (answer.Data is { } data)
        {
            Qeltlogger.Log("Load data localization from server...");
            // read first: a broken one must not replace a good copy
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
