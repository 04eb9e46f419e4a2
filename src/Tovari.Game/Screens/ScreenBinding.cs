using System.Runtime.CompilerServices;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Lets lower layers open screens that they can't reference, and lets screens handle the events of lower layers.</summary>
internal static class ScreenBinding
{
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
            NewOpenedStageNews.Instance.CheckSingleStagePopupAndImmediateExecution();
            if (element.MapType == MapType.Castle)
                TournamentRibbonComponent.Instance?.UpdateRibbon();
        };
    }
}
