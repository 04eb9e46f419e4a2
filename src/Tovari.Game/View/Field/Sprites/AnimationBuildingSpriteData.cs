using Tovari.Engine;

namespace Tovari;

/// <summary>
/// An animation whose frames come from an atlas. They are named "name_direction_frame", with two digits for the direction. A missing frame is
/// replaced by the first one of the same direction.
/// </summary>
[TemplateRecord]
public sealed class AnimationBuildingSpriteData
{
    private AnimationBuildingData? animation;

    public SpriteAtlas Atlas { get; set; } = null!;

    public string Name { get; set; } = "";

    /// <summary>Number of directions, each with its own frames.</summary>
    public int Directions { get; set; } = 1;

    /// <summary>Duration of each frame, in milliseconds.</summary>
    public List<int> Times { get; set; } = [];

    /// <inheritdoc cref="AnimationBuildingData.ActionTimeMs"/>
    public int ActionTimeMs { get; set; }

    public AnimationBuildingData Animation => animation ??= Build();

    private AnimationBuildingData Build()
    {
        var built = new AnimationBuildingData();
        built.SetActionTimeMs(ActionTimeMs);
        for (var frame = 0; frame < Times.Count; frame++)
            built.Add(Times[frame], [.. Enumerable.Range(0, Directions).Select(direction => Find(direction, frame) ?? Find(direction, 0))]);
        return built;
    }

    private Sprite? Find(int direction, int frame) => Atlas.Find($"{Name}_{direction:00}_{frame}");
}
