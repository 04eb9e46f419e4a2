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
        DLCComponent.MastersRead += JitWarmup.PlayTown;
        ScoreEventStoryChapter.MainUICreator = static chapter => ScoreEventMainUIAction.CreateAndPerform(chapter.Id, false, false, null);
        RaidBossEventMaster.MainUICreator = static () => RaidBossEventMainUIAction.Create(null);
        GUIFullScreenView.OpenedByPlayer += BuildMainUIView.StopAutoPerform;
        MapElementComponent.MakePurchaseButtons = static element => new PurchaseBuildingHoverButtonUIAction(element);
        MapElementComponent.OpenVisitorButtons = static element => element.OpenGroupButtons(new VisitorGroupButtonUIAction(element));
        MapElementComponent.BuildOrdered += static () => BuildSubMenuManager.Instance.ReCheck();
        MapElementComponent.FirstCastleBegun += static () => NewOpenedStageNews.Instance.ShowSideStageSummaryPopup();
        MapElementComponent.Completed += static element =>
        {
            NewOpenedStageNews.Instance.CheckSingleStagePopupAndImmediateExecution();
            if (element.MapType == MapType.Castle)
                TournamentRibbonComponent.Instance?.UpdateRibbon();
        };
    }
}
