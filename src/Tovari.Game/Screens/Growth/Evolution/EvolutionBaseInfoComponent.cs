using Tovari.Engine;

namespace Tovari;

/// <summary>One of two sides that stand beside each other: before an evolution, or after it with the changes marked.</summary>
public abstract class EvolutionBaseInfoComponent<T> : Component where T : EvolutionBaseInfo
{
    private const string BEFORE_TITLE_SPRITE_NAME = "evolution_before";
    private const string AFTER_TITLE_SPRITE_NAME = "evolution_after";

    [TemplateField] private SpriteWidget titleSprite;

    protected T? info;

    protected T? BaseInfo => info?.BaseInfo as T;

    public void Initialize(T info)
    {
        this.info = info;
        titleSprite.SpriteName = info.BaseInfo == null ? BEFORE_TITLE_SPRITE_NAME : AFTER_TITLE_SPRITE_NAME;
        OnInitialize();
        UpdateView();
    }

    protected abstract void OnInitialize();

    protected abstract void UpdateView();
}

/// <summary>What one side of an evolution shows.</summary>
public abstract class EvolutionBaseInfo
{
    /// <summary>The earlier side; null for that itself.</summary>
    public EvolutionBaseInfo? BaseInfo { get; init; }
}
