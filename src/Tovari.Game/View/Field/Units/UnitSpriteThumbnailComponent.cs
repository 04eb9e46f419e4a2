using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card's unit in a screen, walking or fighting on the spot.</summary>
public class UnitSpriteThumbnailComponent : Component
{
    /// <summary>Down to the left.</summary>
    private const int Direction = 6;

    [TemplateField]
    private SpriteRenderer spriteRenderer = null!;

    private UnitSprites? unitSprites;
    private SpriteAnimation? spritesAnimation;
    private float totalTime;
    private (Vector3 Position, Vector3 Scale)? start;

    public CardType? CardType { get; private set; }

    public void StartAnimation(CardType cardType)
    {
        SetEmpty();
        CardType = cardType;
        var type = cardType.HasAttackAnimation ? UnitSprites.AnimationType.Attack : UnitSprites.AnimationType.Walk;
        unitSprites = new UnitSprites(cardType, Direction, type);
        unitSprites.SetAlphaMask(spriteRenderer);
        var animation = unitSprites.GetRequestSpriteAnimation()!;
        start ??= (Transform.LocalPosition, Transform.LocalScale);
        var scale = start.Value.Scale * (float)unitSprites.GetAnimationInfo(type).unitThumbnailScale;
        Transform.LocalScale = scale;
        var middle = animation.Sequence.Aggregate(Vector3.Zero, (sum, frame) => sum + (frame.Sprite?.Bounds.Center ?? default) * scale);
        Transform.LocalPosition = start.Value.Position - middle / Math.Max(animation.Sequence.Count, 1);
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

    protected override void OnUpdate()
    {
        if (spritesAnimation == null)
            return;
        totalTime += Time.Delta;
        spriteRenderer.Sprite = spritesAnimation.GetSprite((int)(totalTime * 1000));
    }

    protected override void OnDestroy() => SetEmpty();
}
