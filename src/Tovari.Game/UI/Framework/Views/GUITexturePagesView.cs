using Tovari.Engine;

namespace Tovari;

/// <summary>A dialog that explains something in a few pictures, one after the other.</summary>
public abstract class GUITexturePagesView : GUIPopupView
{
    private BubbleScrollBarComponent? bubbleScrollBar;

    public GUITextureScrollSubview? Subview { get; private set; }

    /// <summary>Records for the buttons that turn the pages.</summary>
    public GUIInfo[] ArrowButtonInfos => [
        Button("RightArrowButton", () => Subview!.OnPressedArrow(1)),
        Button("LeftArrowButton", () => Subview!.OnPressedArrow(-1)),
    ];

    /// <summary>Creates the pages. Must be called after the view is created.</summary>
    public void Initialize()
    {
        bubbleScrollBar = FirstordefaultComponent<BubbleScrollBarComponent>();
        Subview = CreateSubview(FirstordefaultComponent<UISortedGrid>()?.SceneObject);
        Subview.ViewUpdateEvent += _ => UpdateView();
        Subview.Create();
        UpdateView();
    }

    public void UpdateView()
    {
        var (page, count) = (Subview!.LastUpdatedIndex, Subview.ContentsCount);
        UpdateProperties([
            Visible("LeftArrowButton", page >= 1 && count > 1),
            Visible("RightArrowButton", page < count - 1 && count > 1),
        ]);
        if (bubbleScrollBar.Exists() && count > 1)
            bubbleScrollBar.UpdateBubbleSprites(count, page, false);
    }

    protected abstract GUITextureScrollSubview CreateSubview(SceneObject? contentObject);
}
