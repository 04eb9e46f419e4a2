/*
 * Reads the page data in the constructor and turns it into pages later, in GenerateElements. From
 * then on, ViewUpdateEvent keeps the arrows and dots in step with the page index, until Destroy
 * detaches the handler. The sample window creates its subview in OnCreated and detaches it in
 * OnDestroyed. Its action moves the strip by one page from LastUpdatedIndex.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows several pages of explanations, which a CSV file lists. Each page has a picture, a text and optionally an icon.</summary>
public class InfoImageListSubview : GUIScrollSubviewPerPage
{
    /// <summary>
    /// Filled by the constructor. A record's position here is also the Index of its page.
    /// </summary>
    private readonly List<ItemInfo> pages = [];
    private readonly BubbleScrollBarComponent? bubbles;

    public InfoImageListSubview(
        GUIViewNGUI view, SceneObject? contentObject, string csvPath, BubbleScrollBarComponent? bubbles, string templatePath)
        : base(view, contentObject)
    {
        this.bubbles = bubbles;
        elementTemplatePath = templatePath;
        var table = Resources2.Load<TextAsset>(csvPath, false)!;
        foreach (var line in new CSVReader(csvPath, table.Text, false).Lines)
            pages.Add(new ItemInfo(line.GetString("ImagePath"), line.GetString("Text"), line.GetString("SpriteName")));
        Resources2.Release(table);
    }

    public record ItemInfo(string ImagePath, string Text, string SpriteName);

    /// <summary>Updates the row of dots and enables each arrow if there is a page in its direction.</summary>
    public void UpdateArrowsEnabled(int pageIndex)
    {
        // With three pages, index 0 enables only the right arrow, 1 both and 2 only the left one.
        // With one page or none, index 0 disables both.
        View.UpdateProperties(
        [
            new GUIControllerInfo { Name = "LeftArrowButton", Enabled = pageIndex > 0 },
            new GUIControllerInfo { Name = "RightArrowButton", Enabled = pageIndex < pages.Count - 1 },
        ]);
        if (bubbles.Exists())
            bubbles.UpdateBubbleSprites(pages.Count, pageIndex, false);
    }

    public void UpdateScrollPage(int pageIndex) => ForceCenter(pageIndex, 0);

    /// <summary>Stops updating the arrows and dots. The pages are destroyed with the view.</summary>
    public void Destroy() => ViewUpdateEvent -= UpdateArrowsEnabled;

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementTemplatePath);
        for (var i = 0; i < pages.Count; i++)
        {
            var item = View.AddChild(ContentObject, template);
            item.Name = "InfoContent";
            var page = item.GetComponent<VKUIDragPanelContentComponent>()!;
            page.Index = i;
            AddChild(page);
            page.texture!.Texture = Resources2.Load<Texture>(FileUtils.AddExtension(pages[i].ImagePath, ".png"), false);
            page.Text = pages[i].Text;
            // An empty SpriteName or a template without an icon ends the work on this page, so
            // steps that all pages need must come before this check.
            if (pages[i].SpriteName.Length == 0 || !page.sprite.Exists())
                continue;
            page.sprite.SpriteName = pages[i].SpriteName;
            page.sprite.MakePixelPerfect();
        }
        // Each run adds one handler and Destroy removes one, so generate the pages once per
        // subview. The direct call afterwards sets the arrows for the first page without waiting
        // for the event.
        ViewUpdateEvent += UpdateArrowsEnabled;
        UpdateArrowsEnabled(0);
    }
}

/// <summary>A sample window for <see cref="InfoImageListSubview"/>.</summary>
public class InfoImageMenuUIView : GUIStackableView
{
    public InfoImageMenuUIView()
    {
        WindowTitle = "サンプル";
        TemplatePathList.Add(GUITemplatePaths.SAMPLE_INFO_IMAGE_MENU);
    }

    public InfoImageListSubview? Subview { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        Subview = new InfoImageListSubview(
            this,
            FirstordefaultComponent<UISortedGrid>()?.SceneObject,
            "UI/Texts/sample.csv",
            RootObject!.GetComponentInChildren<BubbleScrollBarComponent>(),
            GUITemplatePaths.INFO_IMAGE_SCROLL_ITEM);
        Subview.Create();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Subview?.Destroy();
    }
}

public class InfoImageMenuUIAction : GUISharedViewAction<InfoImageMenuUIView>
{
    public InfoImageMenuUIAction()
    {
        ScrollOnClick("LeftArrowButton", -1);
        ScrollOnClick("RightArrowButton", 1);
    }

    /// <summary>
    /// Reads Subview at the click, because the window sets it only in OnCreated, not when the
    /// handlers are registered. The target index isn't checked here: UpdateArrowsEnabled disables
    /// the arrow at either end.
    /// </summary>
    private void ScrollOnClick(string name, int direction) => OnClick(name, () => View.Subview!.ForceCenter(View.Subview.LastUpdatedIndex + direction, 0));
}
