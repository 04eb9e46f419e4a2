/*
 * Fills the hooks through which the game logic reaches the screens. Nothing opens while they are
 * being set: the handlers run later, when the lower layer calls them or raises its events. Hooks
 * set with = hold one handler, which a later assignment would replace, while += keeps those
 * already there.
 */
using System.Runtime.CompilerServices;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>
/// Connects lower layers with the screens, which they can't reference: sets the functions that open screens and buttons, and subscribes to events.
/// </summary>
internal static class ScreenBinding
{
    /// <summary>
    /// The runtime calls this once, before other code in the module is used, so it needs no
    /// explicit call.
    /// </summary>
    [ModuleInitializer]
    internal static void Bind()
    {
        GameLogicComponent.Screens = new SessionScreens();
        DLCComponent.MastersLoaded += JitWarmup.PrepareTown;
        ScoreEventStoryChapter.MainUICreator = static chapter => ScoreEventMainUIAction.CreateAndPerform(chapter.Id, false, false, null);
        RaidBossEventMaster.MainUICreator = static () => RaidBossEventMainUIAction.Create(null);
        GUIFullScreenView.OpenedByPlayer += BuildMainUIView.StopAutoPerform;
        MapElementComponent.CreatePurchaseButtons = static element => new PurchaseBuildingHoverButtonUIAction(element);
        MapElementComponent.OpenVisitorButtons = static element => element.OpenGroupButtons(new VisitorGroupButtonUIAction(element));
        MapElementComponent.ElementBought += static () => BuildSubMenuManager.Instance.ReCheck();
        MapElementComponent.FirstCastleUpgradeStarted += static () => NewOpenedStageNews.Instance.ShowSideStageSummaryPopup();
        MapElementComponent.BuildingCompleted += static element =>
        {
            // Runs for every completed building, whereas the ribbon depends on the castle and is
            // skipped while it has no instance.
            NewOpenedStageNews.Instance.CheckSingleStagePopupAndImmediateExecution();
            if (element.MapType == MapType.Castle)
                TournamentRibbonComponent.Instance?.UpdateRibbon();
        };
    }
}
