/*
 * Calculates the price of a boost when the dialog is built, shows it and runs the purchase when
 * the player confirms. Online, the price and the building positions go to the server, and the
 * boost is applied locally after its answer. Offline, the same result type comes from a local
 * call. Both paths end in HandleResult, which is told whether the boost is already in effect.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the player pay gems for a temporary production boost, for one building or for all of its type that can be boosted.</summary>
public class BoostUIAction : GUISharedViewAction<GUISinglePopupView>
{
    /// <summary>
    /// Fixed when the dialog opens, like the price, so both describe the same set of buildings even
    /// if boosts change meanwhile.
    /// </summary>
    private readonly int[] positions;
    private int requiredGems;

    public BoostUIAction(ResourceProduceBuilding boostBuilding, bool all)
    {
        // One timestamp for all buildings, so that the prices in the sum refer to the same moment.
        var now = TimeService.UtcNow;
        ResourceProduceBuilding[] boosted = all
            ? [.. boostBuilding.Field.GetBuildingsByBuildingType(boostBuilding.BuildingType).Cast<ResourceProduceBuilding>().Where(static it => it.IsBoostable)]
            : [boostBuilding];
        positions = Array.ConvertAll(boosted, static it => it.MapPosition);
        requiredGems = boosted.Sum(it => it.GetBoostRequiredGems(now));

        View.WindowTitle = "生産量上昇";
        View.WindowType = GUIPopupView.PopupWindowType.Small;
        View.TemplatePathList.Add(GUITemplatePaths.USE_GEMS_DIALOG);
        OnClick("OkButton", ClickBoostButton);
        // The gems are the total for all boosted buildings, but duration, name and amount come
        // from the building passed in.
        Properties.Add(Text("MainLabel", UIStrings.Get(
            all ? "BOOST_ALL_CONFIRMATION" : "BOOST_CONFIRMATION", requiredGems, UIUtils.SimpleElapsedTime(boostBuilding.GetBoostDurationTime()),
            NameUtils.GetElementDisplayName(boostBuilding), boostBuilding.GetBoostAmount())));
        Properties.Add(Text("OkButton", UIUtils.ResourceTypeToFontType(ResourceType.Gems) + requiredGems));
    }

    private void ClickBoostButton(SceneObject sender)
    {
        if (GameLogicComponent is not { IsBuildMode: true } session)
            return;
        // Checked locally first, so a purchase that the player can't afford causes no request.
        if (!Player.Resources.Gems!.CanAfford(requiredGems))
        {
            ShowNotEnoughGems(sender);
            return;
        }
        if (!session.UseNetwork())
        {
            // Offline, the client does the server's part itself.
            HandleResult(Player.Field.BoostResourceFromServer(positions, requiredGems, TimeService.UtcNow), sender, isBoosted: true);
            session.SaveSoon();
            return;
        }
        var response = session.ExecutePlayerService(new BoostResourceCommand(requiredGems, positions));
        session.AddFutureBlockingObservers(response, () =>
        {
            // A failed request or a missing result ends here without changing anything locally.
            if (response is { Exception: null, Result: { } result })
                HandleResult(result, sender, isBoosted: false);
        });
    }

    /// <param name="isBoosted">False if the client must still apply the boost that the server has confirmed.</param>
    private void HandleResult(BoostResourceCommand.BoostResult result, SceneObject sender, bool isBoosted)
    {
        switch (result.BoostResultType)
        {
            case BoostResourceCommand.BoostResultType.CHANGED_REQUIRE_GEMS:
                MessageBoxUIAction.CreatePopup(View.WindowTitle, "消費資源量が更新されました。\n再度実行してください。");
                break;
            case BoostResourceCommand.BoostResultType.NOT_ENOUGH_RESOURCE:
                // The server's price replaces the one calculated here, because the shortage shown
                // next is based on this field.
                requiredGems = result.ConsumedGems;
                ShowNotEnoughGems(sender);
                break;
            // This condition has an effect: BoostResourceFromClient applies the boost.
            case BoostResourceCommand.BoostResultType.SUCCESS when !isBoosted && !Player.Field.BoostResourceFromClient(positions, result.ServerTime):
                LogService.LogError("サーバーとの状態がずれています。\nERROR:生産量上昇");
                break;
        }
    }

    /// <summary>
    /// Asks for the missing part only: a price of 50 with 30 gems in stock gives 20.
    /// </summary>
    private void ShowNotEnoughGems(SceneObject sender)
        => new NotEnoughGemsUIAction(requiredGems - Player.Resources.Gems!.Amount, null).Perform(sender);
}
