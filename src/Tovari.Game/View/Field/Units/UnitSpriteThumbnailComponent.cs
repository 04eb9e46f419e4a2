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
        Transform.LocalPosition = start.Value.Position - GetMiddle(animation) * scale;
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

    /// <summary>Of all its pictures, so that the unit stands where the screen wants it.</summary>
    private static Vector3 GetMiddle(SpriteAnimation animation)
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

    protected override void OnUpdate()
    {
        if (spritesAnimation == null)
            return;
        totalTime += Time.Delta;
        spriteRenderer.Sprite = spritesAnimation.GetSprite((int)(totalTime * 1000));
    }

    protected override void OnDestroy() => SetEmpty();
}
