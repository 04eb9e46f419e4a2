using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a unit of a card in the UI. The unit walks or fights on the spot.</summary>
public class UnitSpriteThumbnailComponent : Component
{
    [TemplateField] private SpriteRenderer spriteRenderer;

    private UnitSprites? unitSprites;
    private SpriteAnimation? spritesAnimation;
    private float totalTime;
    private (Vector3 Position, Vector3 Scale)? start;

    /// <summary>Direction in which the unit looks, clockwise in steps of 45°: 0 is the upper left, 6 the lower left.</summary>
    public int Direction { get; set; } = 6;

    public CardType? CardType { get; private set; }

    public void StartAnimation(CardType cardType)
        => StartAnimation(cardType, cardType.HasAttackAnimation ? UnitSprites.AnimationType.Attack : UnitSprites.AnimationType.Walk, 0);

    /// <param name="offset">Start time in the animation, in seconds, so that the units of a group don't walk in step.</param>
    public void StartAnimation(CardType cardType, UnitSprites.AnimationType type, float offset)
    {
        SetEmpty();
        (CardType, totalTime) = (cardType, offset);
        unitSprites = new UnitSprites(cardType, Direction, type);
        unitSprites.SetAlphaMask(spriteRenderer);
        var animation = unitSprites.GetRequestSpriteAnimation()!;
        start ??= (Transform.LocalPosition, Transform.LocalScale);
        var scale = start.Value.Scale * (float)unitSprites.GetAnimationInfo(type).unitThumbnailScale;
        Transform.LocalScale = scale;
        Transform.LocalPosition = start.Value.Position - GetAverageCentre(animation) * scale;
        if (animation.IsInvalid)
            DebugLog.LogWarning($"[id:{cardType.Id}, name:{cardType.Name}] SpritesAnimation の設定がおかしいのでユニット画像は表示されません...");
        else
            spritesAnimation = animation;
    }

    public void SetEmpty()
    {
        (CardType, spritesAnimation, totalTime) = (null, null, 0);
        spriteRenderer.Sprite = null;
        unitSprites?.Destroy();
        unitSprites = null;
    }

    /// <summary>Returns the average centre of the pictures, used to centre the unit.</summary>
    private static Vector3 GetAverageCentre(SpriteAnimation animation)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < animation.Sequence.Count; i++)
        {
            if (animation.Sequence[i].Sprite is { } picture)
                sum += picture.Bounds.Center with { Z = 0 };
            else
                DebugLog.LogWarning($"sequence[{i}].t2 == null");
        }
        return sum / Math.Max(animation.Sequence.Count, 1);
    }

    /// <summary>Not in OnUpdate: later in the same frame, an event of the screen's animation can start another animation of the unit.</summary>
    protected override void OnLateUpdate()
    {
        // Applies the opacity of the surrounding widget or panel, so that the unit fades with it.
        spriteRenderer.Color = spriteRenderer.Color with { A = SceneObject.GetComponentInParent<Area>()?.FinalAlpha ?? 1 };
        if (spritesAnimation == null)
            return;
        totalTime += Time.Delta;
        spriteRenderer.Sprite = spritesAnimation.GetSprite((int)(totalTime * 1000));
    }

    protected override void OnDestroy() => SetEmpty();
}
