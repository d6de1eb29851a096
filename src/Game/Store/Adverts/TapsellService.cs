using System.Runtime.CompilerServices;

namespace Pellorin.Store;

/// <summary>A placeholder for the advert network Tapsell. Each method only writes a warning to the log.</summary>
sealed class TapsellService : IAdsService
{
    public void Initialize() => Warn();

    public void RequestForRewardVideoAd() => Warn();

    public bool IsRewardVideoAvailable() => Warn();

    public void ShowRewardVideo(Action<bool> onFinishedResultAction) => Warn();

    public void RequestForNativeBannerAd(Component adHost) => Warn();

    public bool IsNativeBannerAdAvailable() => Warn();

    public object? GetNativeBannerAd()
    {
        Warn();
        return null;
    }

    static bool Warn([CallerMemberName] string operation = "")
    {
        Qeltlogger.LogWarning($"TapsellService.{operation}: Not implemented!");
        return false;
    }
}
