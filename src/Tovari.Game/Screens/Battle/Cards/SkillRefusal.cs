using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What shakes its head: the touch counted, but the skill isn't ready.</summary>
internal static class SkillRefusal
{
    private const float Seconds = 0.3f;

    private static readonly Vector3 Way = new(7, 0, 0);

    public static void Show(SceneObject button)
    {
        Shake.Begin(button, Way, 3, Seconds).IgnoreTimeScale = true;
        SoundManager.PlayCommonSE(SEClips.Cancel);
    }
}
