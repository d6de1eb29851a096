namespace Pellorin.Ui;

/// <summary>Stores the last text catalog that the server sent, with its language, on this device.</summary>
public static class LocalizationLocalCache
{
    static readonly HashedCache cache = new("Localization", UserPrefs.prefKey.latest_localization_hash, ".localization");

    /// <summary>The language of the stored text catalog.</summary>
    public static string Language => UserPrefs.GetString(UserPrefs.prefKey.latest_localization_lang);

    public static void SaveLocalization(byte[] catalog, string localizationHash, string language)
    {
        Qeltlogger.Log($"Caching localization to {localizationHash}.localization ...");
        cache.Save(localizationHash, catalog);
        UserPrefs.SetString(UserPrefs.prefKey.latest_localization_lang, language);
    }

    /// <summary>
    /// Returns the stored text catalog with its hash, or nulls if none is stored. Throws an exception if the catalog cannot be read.
    /// </summary>
    public static (string? Hash, EnhancedCatalog? Catalog) GetLatestLocalization()
    {
        if (cache.LatestHash is not { } hash)
            return (null, null);
        Qeltlogger.Log($"Trying to load local cached localization {hash}.localization ...");
        return (hash, new(cache.Read(hash, ".localization")));
    }

    /// <summary>Returns the stored text catalog with its hash, or nulls if none is stored or it cannot be read.</summary>
    public static (string? Hash, EnhancedCatalog? Catalog) GetLatestLocalizationHashIfExists()
    {
        try
        {
            return GetLatestLocalization();
        }
        catch (Exception error)
        {
            Qeltlogger.LogWarningFormat("Cached localization is broken. Will ignore. ({0})", error);
            return (null, null);
        }
    }

    public static void RemoveAlllocalizationCaches() => cache.Clear();
}
