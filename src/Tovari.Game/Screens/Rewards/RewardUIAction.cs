using Tovari.Engine;

namespace Tovari;

/// <summary>Shows received rewards until the player taps. Then, the resources among them fly to their counters.</summary>
public class RewardUIAction : GUISharedViewAction<RewardUIView>
{
    /// <param name="note">Additional text, for example about rewards that exceed the player's storage.</param>
    public RewardUIAction(string title, ItemSet things, string note = "", Action? closed = null)
    {
        (View.WindowTitle, View.Things, View.Closed) = (title, things.Contents, closed);
        Properties.Add(Text("RewardNote", note));
    }
}

public class RewardUIView : GUIPopupView
{
    private readonly List<(ResourceType Type, Transform Place)> resources = [];
    private bool isTapped;

    public RewardUIView()
    {
        WindowType = PopupWindowType.Reward;
        TemplatePathList.Add(GUITemplatePaths.REWARD);
    }

    public IReadOnlyList<ItemSet.Content> Things { get; set; } = [];

    /// <summary>
    /// Called when the window is destroyed after the player's tap. Not earlier, because a list that the handler rebuilds would cover the window.
    /// </summary>
    public Action? Closed { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var grid = FastFindInChildrenCache("RewardGrid")!.GetComponent<UISortedGrid>()!;
        foreach (var thing in Things)
        {
            var square = SquareCardComponent.CreateItemSetContantData(thing, grid.Transform);
            square.SetLayerRecursively(RootObject!.Layer);
            if (thing.Data is ItemSet.ResourceData { Type: var type })
                resources.Add((type, square.Transform));
        }
        grid.Reposition();
        ShowRarest();
        FastFindInChildrenCache("OkButton")!.GetComponent<VKUIButtonComponent>()!.ClickEvent += _ =>
        {
            isTapped = true;
            Close();
        };
    }

    protected override void OnDestroying(ClosingEventArgs e)
    {
        base.OnDestroying(e);
        foreach (var (type, place) in resources.Where(static r => r.Place.Exists()))
            CollectedPictureComponent.FlyFrom(place.Position, type, share: 1);
        resources.Clear();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (isTapped)
            Closed?.Invoke();
    }

    /// <summary>Plays the effect for a new card, with the rarest of the cards received.</summary>
    private void ShowRarest()
    {
        var soldiers = Things.Select(static thing => thing.Data).OfType<ItemSet.CardData>().Select(static card => Master<CardType>.Get(card.TypeId));
        if (soldiers.MaxBy(static type => type.Rarity) is not { } rarest)
            return;
        var show = Resources2.LoadAndInstantiatePrefab(GUITemplatePaths.EFFECT_WIN_THE_BATTLE, FastFindInChildrenCache("RewardGrid")!.Transform.Parent!);
        show.SetLayerRecursively(RootObject!.Layer);
        show.GetComponent<DropCardUIViewComponent>()!.SetTextAnimation(rarest);
    }
}
