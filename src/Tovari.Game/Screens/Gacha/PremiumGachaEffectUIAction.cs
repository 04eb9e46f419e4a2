using Tovari.Engine;

namespace Tovari;

/// <summary>Shows an animation in which a door opens and the drawn cards appear, one by one. Lights indicate their rarity in advance.</summary>
public class PremiumGachaEffectUIAction : GUISharedViewAction<PremiumGachaEffectUIView>
{
    /// <param name="onEnded">Called once when the view is closed, for whatever reason.</param>
    public PremiumGachaEffectUIAction(List<CardType> cardTypeList, Action? onEnded) => View.CreateWithCard(cardTypeList, onEnded);

    protected override void OnPerform(SceneObject? sender)
    {
        SoundManager.PlayBGM(BGMClips.Explorer, SoundScene.GACHA);
        View.Create();
    }
}

public class PremiumGachaEffectUIView : GUIFullScreenStackableView
{
    private Action? onEnded;

    public PremiumGachaEffectUIView() => TemplatePathList.Add(GUITemplatePaths.EFFECT_GACHA);

    public List<CardType> CardTypeList { get; private set; } = [];

    /// <summary>Stores the cards and the callback. Doesn't create the view.</summary>
    public void CreateWithCard(List<CardType> cardTypeList, Action? ended) => (CardTypeList, onEnded) = (cardTypeList, ended);

    protected override void OnCreated()
    {
        base.OnCreated();
        RootObject!.GetComponentInChildren<GachaUIViewComponent>()!.Initialize(this);
    }

    protected override void OnDestroyed()
    {
        // Before the callback, because the windows that it opens can only start their music in this sound scene.
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.FIELD, false, false);
        base.OnDestroyed();
        var callback = onEnded;
        onEnded = null;
        callback?.Invoke();
    }
}
