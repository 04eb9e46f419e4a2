using Tovari.Engine;

namespace Tovari;

/// <summary>The door opens, and those who were drawn come out one by one. Light tells how rare they are before they show.</summary>
public class PremiumGachaEffectUIAction : GUISharedViewAction<PremiumGachaEffectUIView>
{
    /// <param name="onEnded">Runs once, however the show ends.</param>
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

    public void CreateWithCard(List<CardType> cardTypeList, Action? ended) => (CardTypeList, onEnded) = (cardTypeList, ended);

    protected override void OnCreated()
    {
        base.OnCreated();
        RootObject!.GetComponentInChildren<GachaUIViewComponent>()!.Initialize(this);
    }

    protected override void OnDestroyed()
    {
        // First the town's sound: windows that open now bring their own music.
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.FIELD, false, false);
        base.OnDestroyed();
        var told = onEnded;
        onEnded = null;
        told?.Invoke();
    }
}
