using System.Numerics;
using Newtonsoft.Json;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The animations of a card's units. All cards of the same branch, faction and rarity share the pictures, and all cards of a branch share the
/// timing. content/FieldElements/README.md describes how the pictures are drawn and named.
/// </summary>
public sealed class UnitSprites
{
    private const int directionCount = 8;

    /// <summary>Path of the sheet that replaces a missing one.</summary>
    private const string SamplePath = "UI/Textures/BranchImages/Fighter/FighterV_01";

    private readonly CardType cardType;
    private readonly Sheet sheet;

    /// <summary>The walk animation in each direction.</summary>
    private readonly SpriteAnimation?[]? directions;
    private readonly SpriteAnimation?[]? attackDirections;
    private readonly SpriteAnimation? requestSpriteAnimation;
    private SpriteAtlas? atlas;

    /// <summary>Loads the animations in all directions.</summary>
    public UnitSprites(CardType cardType, bool addAttackAnimation)
    {
        this.cardType = cardType;
        sheet = Load();
        directions = GetDirections(AnimationType.Walk, -1);
        if (addAttackAnimation)
            attackDirections = GetDirections(AnimationType.Attack, -1);
    }

    /// <summary>Loads only one animation in one direction.</summary>
    public UnitSprites(CardType cardType, int requestDirection, AnimationType requestAnimation)
    {
        this.cardType = cardType;
        sheet = Load();
        requestSpriteAnimation = GetDirections(requestAnimation, requestDirection)[requestDirection];
    }

    public enum AnimationType
    {
        Walk,
        Attack,
    }

    /// <summary>Whether the sheet, its mask or a frame couldn't be loaded.</summary>
    public bool IsLoadFailed { get; private set; }

    public AnimationInfo walkParam { get; private set; } = new();

    public AnimationInfo attackParam { get; private set; } = new();

    /// <summary>Time of the hit in the attack animation, in milliseconds.</summary>
    public int AttackTime => attackParam.attackTime;

    /// <summary>
    /// Offsets from the unit's cell to the cells that are searched for overlapping buildings, as differences between map positions, sorted by column.
    /// </summary>
    public int[] OverlapMask => sheet.Overlaps.CellOffsets;

    /// <summary>The box around all pictures of the sheet.</summary>
    public Bounds Bounds => sheet.Overlaps.Bounds;

    private static Dictionary<string, OverlapData> OverlapCache => World.Current.State<OverlapMasks>();

    /// <summary>
    /// For a unit in column <paramref name="x"/>, returns the index in <see cref="OverlapMask"/> of the first offset that isn't beyond the left edge
    /// of the field.
    /// </summary>
    public int GetStartAtX(int x) => sheet.Overlaps.GetMaskStart(x);

    /// <summary>
    /// For a unit in column <paramref name="x"/>, returns the index in <see cref="OverlapMask"/> after the last offset that isn't beyond the right
    /// edge of the field.
    /// </summary>
    public int GetLengthAtX(int x) => sheet.Overlaps.GetMaskEnd(x);

    public SpriteAnimation? GetSpriteAnimation(int direction, AnimationType type) => type switch
    {
        AnimationType.Walk => directions?[direction],
        AnimationType.Attack => attackDirections?[direction],
        _ => throw new ArgumentException("不明なアニメーションタイプ... " + type),
    };

    public AnimationInfo GetAnimationInfo(AnimationType type) => type switch
    {
        AnimationType.Walk => walkParam,
        AnimationType.Attack => attackParam,
        _ => throw new ArgumentException("不明なアニメーションタイプ... " + type),
    };

    /// <summary>
    /// Returns the card's evolution level or, if <paramref name="isGeneration"/> is set, the number that the card's <see cref="UnitGenerations"/>
    /// contain for this level.
    /// </summary>
    public static int UnitSpritesPath(CardType cardType, bool isGeneration)
    {
        var evolution = cardType.EvolutionLevel();
        return isGeneration
            ? Resources2.Load<UnitGenerations>($"UI/Textures/UnitImages/{cardType.Symbol}/UnitGenerations.asset", allowNull: false)!.GenerationInfo[evolution - 1]
            : evolution;
    }

    /// <summary>Returns the animation that the constructor for a single direction has loaded; null after the other constructor.</summary>
    public SpriteAnimation? GetRequestSpriteAnimation()
    {
        if (requestSpriteAnimation == null)
            DebugLog.LogError("requestSpriteAnimationが生成されていません");
        return requestSpriteAnimation;
    }

    public void SetAlphaMask(SpriteRenderer renderer)
    {
        renderer.Material = Resources2.Load<Material>(GameEnvironment.SeparateAlphaMaterial, allowNull: false);
        renderer.Values = sheet.Mask;
    }

    /// <summary>Releases the pictures.</summary>
    public void Destroy()
    {
        if (atlas != null)
            Resources2.Release(atlas);
        atlas = null;
    }

    private Sheet Load()
    {
        var path = UIUtils.ToBrachSpritesBasePath(cardType);
        atlas = LoadWithFallback<SpriteAtlas>(path, UIUtils.ASSET_SUFFIX_BRANCH_SPRITES);
        // The mask must match the pictures, so the sample pictures get the sample's mask.
        if (IsLoadFailed)
            path = SamplePath;
        var mask = new MaterialValues();
        mask.SetTexture("_AlphaTex", LoadWithFallback<Texture>(path, UIUtils.IMAGE_SUFFIX_MASK));
        if (!OverlapCache.TryGetValue(path, out var overlaps))
            OverlapCache[path] = overlaps = new OverlapData(atlas);
        return new Sheet(mask, overlaps, path);
    }

    private T LoadWithFallback<T>(string path, string suffix) where T : class
    {
        if (Resources2.Load<T>(path + suffix, allowNull: true) is { } found)
            return found;
        MarkLoadAsFailed(path + suffix + " のロードに失敗したためサンプル画像をロード");
        return Resources2.Load<T>(SamplePath + suffix, allowNull: false)!;
    }

    private SpriteAnimation?[] GetDirections(AnimationType type, int requestDirection)
    {
        var info = LoadInfo(type);
        var found = new SpriteAnimation?[directionCount];
        for (var direction = 0; direction < directionCount; direction++)
        {
            if (requestDirection >= 0 && direction != requestDirection)
                continue;
            found[direction] = new SpriteAnimation([.. info.sequence.Select(frame => (frame.time, FindFrame(type, direction, frame.number)))]);
        }
        return found;
    }

    /// <summary>Returns a frame or, if it is missing, that of the previous direction. Returns null if both are missing.</summary>
    private Sprite? FindFrame(AnimationType type, int direction, int number)
    {
        var name = sheet.Path[(sheet.Path.LastIndexOf('/') + 1)..];
        var sprite = atlas!.Find($"{name}_{(int)type}_{direction}_{number}") ?? atlas.Find($"{name}_{(int)type}_{direction - 1}_{number}");
        if (sprite == null)
        {
            var path = sheet.Path + UIUtils.ASSET_SUFFIX_BRANCH_SPRITES;
            MarkLoadAsFailed($": スプライトの読み込みに失敗しています ... type:{type}, dir:{direction}, number:{number}, SpritesAsset:{path}");
        }
        return sprite;
    }

    private AnimationInfo LoadInfo(AnimationType type)
    {
        // The file is in the folder of the pictures, even if these are the sample pictures of another branch.
        var path = $"{sheet.Path[..(sheet.Path.LastIndexOf('/') + 1)]}{type}Animation.txt";
        var info = AnimationInfo.Read(Resources2.Load<TextAsset>(path, allowNull: false)!.Text);
        if (info.unitThumbnailScale <= 0)
            DebugLog.LogWarning($"unitThumbnailScaleが0以下の値({info.unitThumbnailScale})になっています。unitThumbnailScaleの設定漏れか負の値が入っています");
        if (type == AnimationType.Walk)
            walkParam = info;
        else
            attackParam = info;
        return info;
    }

    private void MarkLoadAsFailed(string message)
    {
        IsLoadFailed = true;
        DebugLog.LogWarning($"[id:{cardType.Id}, name:{cardType.Name}] {message}");
    }

    /// <summary>The settings of one animation of a branch. The properties have the same names as in the JSON file.</summary>
    public sealed class AnimationInfo
    {
        public static AnimationInfo Read(string text) => JsonConvert.DeserializeObject<AnimationInfo>(text)!;

        public double unitScale { get; set; }

        public double unitThumbnailScale { get; set; }

        public double unitPositionY { get; set; }

        public double shadowScale { get; set; }

        public double shadowPositionY { get; set; }

        public int attackTime { get; set; }

        [JsonProperty(Required = Required.Always)]
        public List<AnimationFrameInfo> sequence { get; set; } = [];
    }

    /// <param name="number">Number of the frame in the names of the pictures.</param>
    /// <param name="time">Duration in milliseconds.</param>
    public readonly record struct AnimationFrameInfo(int number, int time);

    private sealed record Sheet(MaterialValues Mask, OverlapData Overlaps, string Path);

    private class OverlapMasks : Dictionary<string, OverlapData>;

    /// <summary>The cells around a unit that are searched for overlapping buildings.</summary>
    internal sealed class OverlapData
    {
        private const float CellsPerWorldUnit = 0.4f;
        private const float REDUCTION_FACTOR = 0.75f;

        /// <summary>For a unit in column x near the left edge, the index in <see cref="CellOffsets"/> of the first offset on the field.</summary>
        private readonly int[] maskStartsNearLeftEdge;

        /// <summary>For a unit x columns before the last one, the index in <see cref="CellOffsets"/> after the last offset on the field.</summary>
        private readonly int[] maskEndsNearRightEdge;

        public OverlapData(SpriteAtlas atlas) : this(GetUnitedBounds(atlas))
        {
        }

        public OverlapData(Bounds bounds)
        {
            Bounds = bounds;
            var margin = new Vector3(0.5f, 0.5f, 0);
            var low = (bounds.Min - margin) * CellsPerWorldUnit * REDUCTION_FACTOR;
            var high = (bounds.Max + margin) * CellsPerWorldUnit * REDUCTION_FACTOR;
            var (xStart, yStart) = ((int)(low.X - 0.99f), (int)(low.Y - 0.99f));
            var (xEnd, yEnd) = ((int)(high.X + 0.99f), (int)(high.Y + 0.99f));
            var columnHeight = yEnd - yStart + 1;
            CellOffsets = new int[columnHeight * (xEnd - xStart + 1)];
            for (var i = 0; i < CellOffsets.Length; i++)
                CellOffsets[i] = xStart + i / columnHeight + Field.EXPECTED_WIDTH * (yStart + i % columnHeight);
            maskStartsNearLeftEdge = [.. Enumerable.Range(0, Math.Max(-xStart, 0)).Select(x => columnHeight * (-xStart - x))];
            maskEndsNearRightEdge = [.. Enumerable.Range(0, Math.Max(xEnd, 0)).Select(x => columnHeight * (x + 1 - xStart))];
        }

        public Bounds Bounds { get; }

        public int[] CellOffsets { get; }

        public int GetMaskStart(int x) => x < maskStartsNearLeftEdge.Length ? maskStartsNearLeftEdge[x] : 0;

        public int GetMaskEnd(int x) => Field.EXPECTED_WIDTH - 1 - x is var columnsToEdge && columnsToEdge < maskEndsNearRightEdge.Length ? maskEndsNearRightEdge[columnsToEdge] : CellOffsets.Length;

        private static Bounds GetUnitedBounds(SpriteAtlas atlas)
        {
            var box = atlas.Sprites[0].Bounds;
            foreach (var sprite in atlas.Sprites)
                box.Encapsulate(sprite.Bounds);
            return box;
        }
    }
}

/// <summary>Contains one number for each evolution of a card.</summary>
[TemplateRecord]
public sealed class UnitGenerations
{
    public List<int> GenerationInfo { get; set; } = [];
}

/// <summary>One direction of a unit's animation.</summary>
public sealed class SpriteAnimation(params (int TimeMs, Sprite? Sprite)[] sequence)
{
    public IReadOnlyList<(int TimeMs, Sprite? Sprite)> Sequence => sequence;

    public int AnimationDuration { get; } = sequence.Sum(static frame => frame.TimeMs);

    /// <summary>Whether the duration is 0, so that there is no frame to show.</summary>
    public bool IsInvalid => AnimationDuration < 1;

    public Sprite? GetRawSprite(int num) => sequence[num].Sprite;

    public Sprite? GetSprite(int timeMs) => sequence[FrameTimes.Find(sequence, static frame => frame.TimeMs, timeMs, AnimationDuration)].Sprite;
}
