using Tovari.Engine;

namespace Tovari;

/// <summary>Shows received rewards until the player taps.</summary>
public class RewardUIAction : GUISharedViewAction<RewardUIView>
{
    /// <param name="note">Additional text, for example about rewards that exceed the player's storage.</param>
    public RewardUIAction(string title, ItemSet rewards, string note = "", Action? closedCallback = null)
    {
        (View.WindowTitle, View.Rewards, View.ClosedCallback) = (title, rewards.Contents, closedCallback);
        Properties.Add(Text("RewardNote", note));
    }
}

public class RewardUIView : GUIPopupView
{
    /// <summary>The icons of received resources. When the window closes, pictures fly from them to the display of the player's resources.</summary>
    private readonly List<(ResourceType Type, Transform Icon)> resourceIcons = [];
    private bool isTapped;

    public RewardUIView()
    {
        WindowType = PopupWindowType.Reward;
        TemplatePathList.Add(GUITemplatePaths.REWARD);
    }

    public IReadOnlyList<ItemSet.Content> Rewards { get; set; } = [];

    /// <summary>Called when the window has been destroyed after the player's tap.</summary>
    public Action? ClosedCallback { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var grid = FastFindInChildrenCache("RewardGrid")!.GetComponent<Grid>()!;
        var cards = new List<(CardType Type, Transform Square)>();
        foreach (var reward in Rewards)
        {
            var square = SquareCardComponent.CreateItemSetContantData(reward, grid.Transform);
            square.SetLayerRecursively(RootObject!.Layer);
            if (reward.Data is ItemSet.ResourceData { Type: var type })
                resourceIcons.Add((type, square.Transform));
            else if (reward.Data is ItemSet.CardData card)
                cards.Add((Master<CardType>.Get(card.TypeId), square.Transform));
        }
        grid.Reposition();
        if (cards.Count > 0)
            PlayNewCardEffect(cards.MaxBy(static card => card.Type.Rarity));
        FastFindInChildrenCache("OkButton")!.GetComponent<VKUIButtonComponent>()!.ClickEvent += _ =>
        {
            isTapped = true;
            Close();
        };
    }

    protected override void OnDestroying(ClosingEventArgs e)
    {
        base.OnDestroying(e);
        foreach (var (type, icon) in resourceIcons.Where(static r => r.Icon.Exists()))
            CollectedPictureComponent.ShowFromUI(icon.Position, type, share: 1);
        resourceIcons.Clear();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (isTapped)
            ClosedCallback?.Invoke();
    }

    /// <summary>Plays the effect for a received card, which shows the card's rarity below it.</summary>
    private void PlayNewCardEffect((CardType Type, Transform Square) card)
    {
        var effect = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.EFFECT_WIN_THE_BATTLE, card.Square);
        effect.SetLayerRecursively(RootObject!.Layer);
        effect.GetComponent<DropCardUIViewComponent>()!.SetTextAnimation(card.Type);
    }
}
