using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the price of a draw, or the time until it is available.</summary>
public class PremiumGachaPlayButtonComponent : Component
{
    /// <param name="isDetails">Whether to show the price even if the draw isn't available now.</param>
    public void Initialize(GachaPriceSetting priceSetting, GachaPlayableChecker checker, bool isDetails)
    {
        var isShownAsAvailable = isDetails || checker.CanVisiblePlay;
        var suffix = priceSetting is { IsStepGacha: true, HasNextStep: true } && checker.Played.CurrentCount > 0 ? "_" + checker.Played.CurrentCount : "";
        if (Find<SpriteWidget>("FreeBg") != null)
        {
            Show("FreeBg", priceSetting.IsFree);
            Show("GemsBg", !priceSetting.IsFree && !priceSetting.IsButtonRed);
            Show("SpecialBg", !priceSetting.IsFree && priceSetting.IsButtonRed);
        }
        SetSprite("RibbonSprite", GetRibbonName(priceSetting, checker, isShownAsAvailable, suffix));
        SetSprite("LabelSprite1", isShownAsAvailable && !priceSetting.IsFree ? priceSetting.LabelName + suffix : "");
        SetSprite("LabelSprite2", isShownAsAvailable && priceSetting.IsFree ? priceSetting.LabelName + suffix : "");

        Show("TimeLabel", !isShownAsAvailable);
        if (!isShownAsAvailable && GetWaitingTime(priceSetting, checker) is { } wait)
            Find<Label>("TimeLabel")!.Text = $"{UIStrings.Get("GACHA")}可能まで\nあと{wait.ToStringFormat("hh:mm")}";

        var hasPrice = isShownAsAvailable && priceSetting.IsPlayerResource;
        SetSprite("GemsIcon", hasPrice ? UIUtils.ResourceTypeToSpriteName(priceSetting.Resource) : "");
        Show("Price", hasPrice);
        Find<Label>("GemsLabel")!.Text = (priceSetting.IsLimitedPurchaseGems ? "有償" : "") + checker.Price;
        Find<Grid>("Grid")!.Reposition();
    }

    private static string GetRibbonName(GachaPriceSetting step, GachaPlayableChecker checker, bool isShownAsAvailable, string stepSuffix)
    {
        if (checker.IsEnablePriceDown)
            return "sale_ribbon";
        // Hidden if the guarantee for certain cards doesn't apply to the next draw, and for beginners' draws that aren't available now.
        var isHidden = string.IsNullOrEmpty(step.RibbonName) || !checker.IsEnableCommitment || !isShownAsAvailable && step.IsLimitedBeginnerDays;
        return isHidden ? "" : step.RibbonName + stepSuffix;
    }

    /// <summary>Returns the time until the next draw; null if no wait applies. If a draw costs only time, its price is in minutes.</summary>
    private static TimeSpan? GetWaitingTime(GachaPriceSetting step, GachaPlayableChecker checker)
        => step.IsLimitedOnceDay ? checker.Today.AddDays(1) - checker.Now
            : step.IsFree ? checker.Played.LastPlayedTime.AddMinutes(checker.Price) - checker.Now
            : null;

    private T? Find<T>(string name) where T : Component => SceneObject.GetComponentInNamedChild<T>(name, includeInactive: true);

    private void Show(string name, bool isVisible) => Find<Widget>(name)?.SceneObject.SetActive(isVisible);

    /// <summary>Shows a sprite in the named widget, or hides the widget if the sprite's name is empty.</summary>
    private void SetSprite(string name, string sprite)
    {
        Show(name, sprite.Length > 0);
        if (sprite.Length == 0 || Find<SpriteWidget>(name) is not { } widget)
            return;
        widget.SpriteName = sprite;
        widget.MakePixelPerfect();
    }
}
