using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card or spell before its evolution, or after it with the changes highlighted.</summary>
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

/// <summary>The data that an <see cref="EvolutionBaseInfoComponent{T}"/> shows.</summary>
public abstract class EvolutionBaseInfo
{
    /// <summary>The data before the evolution, for comparison. Null if this object itself contains the data before the evolution.</summary>
    public EvolutionBaseInfo? BaseInfo { get; init; }
}
