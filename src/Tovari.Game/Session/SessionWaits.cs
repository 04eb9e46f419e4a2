using System.Collections;

namespace Tovari;

internal static class SessionWaits
{
    private static bool IsChangingSoundScene => SoundManager.SceneManagerComp is { IsTransitionning: true };

    /// <summary>Asks at once and then in every frame.</summary>
    public static IEnumerator Until(Func<bool> condition, Action then)
    {
        while (!condition())
            yield return null;
        then();
    }

    public static IEnumerator ForSoundScene(Action then)
    {
        if (IsChangingSoundScene)
        {
            using var load = Loader.StartLoad(LoadingMode.FullScreen);
            while (IsChangingSoundScene)
                yield return null;
        }
        then();
    }
}
