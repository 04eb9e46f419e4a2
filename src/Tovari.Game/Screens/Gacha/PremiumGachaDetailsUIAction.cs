using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the probabilities of a gacha, with a page for each kind of draw.</summary>
public class PremiumGachaDetailsUIAction : GUISharedViewAction<PremiumGachaDetailsUIView>
{
    private readonly List<int> displayPriceIds;
    private int index;

    public PremiumGachaDetailsUIAction(GachaBaseSetting baseSetting)
    {
        // If there are no probabilities for individual cards, the pages show only those for the rarities.
        displayPriceIds = baseSetting.DisplayRateMaps.Count > 0 ? [.. baseSetting.DisplayRateMaps.Keys] : [.. baseSetting.PriceSettings.Keys];
        View.SetBaseSetting(baseSetting);
        OnClick("LeftArrowButton", () => SetDisplayRate(index - 1));
        OnClick("RightArrowButton", () => SetDisplayRate(index + 1));
    }

    /// <summary>Shows the page with this index.</summary>
    public void SetDisplayRate(int page)
    {
        index = page;
        View.SetDisplayRate(page, displayPriceIds.Count, displayPriceIds[page]);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SetDisplayRate(0);
    }
}

public class PremiumGachaDetailsUIView : GUIStackableView
{
    private GachaBaseSetting? baseSetting;
    private PremiumGachaDetailsSubview? subview;

    public PremiumGachaDetailsUIView()
    {
        WindowTitle = "確率詳細";
        TemplatePathList.Add(GUITemplatePaths.PREMIUM_GACHA_DETAILS);
    }

    public void SetBaseSetting(GachaBaseSetting gacha) => baseSetting = gacha;

    /// <param name="maxCount">Number of pages.</param>
    public void SetDisplayRate(int index, int maxCount, int priceId)
    {
        subview?.Destroy();
        subview = new PremiumGachaDetailsSubview(this, baseSetting!, baseSetting!.PriceSettings[priceId]);
        subview.Create();
        UpdateProperties(
        [
            Visible("LeftArrowButton", index > 0),
            Visible("RightArrowButton", index < maxCount - 1),
            Visible("Dots", maxCount > 1),
        ]);
        if (maxCount > 1)
            FirstordefaultComponent<BubbleScrollBarComponent>()?.UpdateBubbleSprites(maxCount, index, isRegularInterval: false);
    }
}
