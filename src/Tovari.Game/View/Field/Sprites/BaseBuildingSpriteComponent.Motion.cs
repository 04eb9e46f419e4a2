using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Animates the building when it is hit and when it collapses.</summary>
public partial class BaseBuildingSpriteComponent
{
    private const float JoltSeconds = 0.08f;

    /// <summary>How far the picture moves to either side, in local units.</summary>
    private const float JoltWidth = 0.4f;

    private const float SinkSeconds = 0.4f;

    /// <summary>Longer than for other buildings, because destroying the castle wins the battle.</summary>
    private const float CastleSinkSeconds = 0.9f;

    /// <summary>Share of the time in which the building only shakes, before it begins to sink.</summary>
    private const float TremblingShare = 0.35f;

    /// <summary>Phase of the shaking at the end of the animation: almost ten swings back and forth.</summary>
    private const float TremblingPhaseRadians = 60;

    private bool isJolting;

    public void Jolt()
    {
        // Moves the parent object of the pictures, because other code sets the position of the view itself.
        if (isJolting || buildingSpriteRenderer?.Transform.Parent is not { } pictures || pictures == Transform || pictures == DepthTransform)
            return;
        isJolting = true;
        var position = pictures.LocalPosition;
        pictures.LocalPosition = position + Vector3.UnitX * JoltWidth;
        ValueTween.Start(this, 1, -1, JoltSeconds, side => pictures.LocalPosition = position + Vector3.UnitX * (JoltWidth * side), () =>
        {
            pictures.LocalPosition = position;
            isJolting = false;
        });
    }

    /// <summary>Shakes the picture and lets it sink in front of the rubble, which is already visible. Does nothing for construction sites.</summary>
    public void Sink()
    {
        if (underConstructionSprite != null || buildingSpriteRenderer is not { Sprite: not null } picture)
            return;
        var (transform, position, size) = (picture.Transform, picture.Transform.LocalPosition, picture.Transform.LocalScale);
        picture.SceneObject.SetActive(true);
        ValueTween.Start(this, 0, 1, MapElement is Castle ? CastleSinkSeconds : SinkSeconds, progress =>
        {
            var sinkingProgress = Math.Max(progress - TremblingShare, 0) / (1 - TremblingShare);
            transform.LocalPosition = position + Vector3.UnitX * (MathF.Sin(progress * TremblingPhaseRadians) * JoltWidth);
            transform.LocalScale = size * new Vector3(1 + 0.1f * sinkingProgress, 1 - 0.8f * sinkingProgress * sinkingProgress, 1);
        }, () =>
        {
            picture.SceneObject.SetActive(false);
            (transform.LocalPosition, transform.LocalScale) = (position, size);
        });
    }
}
