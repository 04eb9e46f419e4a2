using System.Collections;

namespace Tovari;

internal static class SessionWaits
{
    /// <summary>Asks at once and then in every frame.</summary>
    public static IEnumerator Until(Func<bool> condition, Action then)
    {
        while (!condition())
            yield return null;
        then();
    }
}
