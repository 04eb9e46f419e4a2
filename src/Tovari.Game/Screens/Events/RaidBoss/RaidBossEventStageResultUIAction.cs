/*
 * CreateIfNeeded takes the stored result out of the session, notes its prizes on the event player
 * and then picks a message for an expired time, the result popup for a battle, or no popup. All
 * three paths lead to ShowPrizes, which is passed on as a callback when something has to be closed
 * first. The view receives the result before it is created, because OnCreated fills the labels
 * from it.
 */
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows the result of the last raid battle, and then the prizes that the player has reached.</summary>
public class RaidBossEventStageResultUIAction : GUISharedViewAction<RaidBossEventStageResultUIView>
{
    public RaidBossEventStageResultUIAction(int stageId, RaidBossBattleResult result, Action? closeCallback)
    {
        View.Initialize(stageId, result);
        OnClick("OkButton", View.Close);
        // Attached to the closing of the view and not to the button, so the prizes wait until the
        // popup is gone.
        if (closeCallback != null)
            View.CloseObservers += closeCallback;
    }

    /// <summary>Shows the popups for the result that is stored in the session, and removes it from there.</summary>
    /// <param name="stageId">Id of the fort that was attacked, or 0 for none.</param>
    public static void CreateIfNeeded(RaidBossEventPlayer eventPlayer, int stageId)
    {
        if (GameEnvironment.GetGameLogicComponent() is not { } session)
            return;
        var result = session.LatestRaidBossResults;
        // Cleared before anything is shown, so that a second call doesn't report the same battle
        // again.
        session.LatestRaidBossResults = null;
        // Must precede ShowPrizes, which passes on only eventPlayer and not the result.
        if (result != null)
            eventPlayer.SetNeedPopupPrizes(result.GotPrizes());
        // Tested before the battle case, so an expired time shows just the message even if the
        // result also holds a battle.
        if (result is { TimeOver: true })
            MessageBoxUIAction.CreatePopup("情報", "作戦の残り時間が0になりました", ShowPrizes, visibleCloseButton: false);
        else if (result is RaidBossBattleResult battle)
            new RaidBossEventStageResultUIAction(stageId, battle, ShowPrizes).Perform();
        else
            ShowPrizes();

        void ShowPrizes() => ScoreEventGotPrizePopupAction.ShowAll(eventPlayer, null);
    }
}

public class RaidBossEventStageResultUIView : GUIPopupView
{
    private const int PERCENT_WITHOUT_BONUS = 100;

    private RaidBossBattleResult result = null!;

    public RaidBossEventStageResultUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_STAGE_RESULT);
    }

    public void Initialize(int stageId, RaidBossBattleResult result)
    {
        this.result = result;
        // With a stage id of 0, the title is left as it was.
        if (stageId > 0)
            WindowTitle = AllStoryData.GetStageById(stageId).name + "に進軍しました";
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // A percentage of 100 means no bonus and leaves both labels empty; 150 would show "×150%".
        var isFirst = result.FirstTimePercent != PERCENT_WITHOUT_BONUS;
        // The HP labels read as one subtraction whose middle term is derived: with 5000 before and
        // 1200 left, they show 5000 - 3800 = 1200.
        UpdateProperties([
            Picture("gradeSprite", UIUtils.ToSmallIconSpriteName((ScoreEventGrade)result.Grade.t1)),
            Text("gradeLabel", UIUtils.ToAmount(result.Grade.t2) + "pt"),
            Text("specialCardBonusLabel", $"{result.SpecialNumber}将兵 ×{result.SpecialPercent}%"),
            Text("firstClearStaticLabel", isFirst ? "初参加ボーナス" : ""),
            Text("firstClearBonusLabel", isFirst ? $"×{result.FirstTimePercent}%" : ""),
            Text("totalScoreLabel", $"合計:  +{UIUtils.ToAmount(result.Score)}pt"),
            Text("hpCalculationLabel", $"{UIUtils.ToAmount(result.PrevHp)} - {UIUtils.ToAmount(result.PrevHp - result.Hp)} ="),
            Text("hpLabel", UIUtils.ToAmount(result.Hp)),
        ]);
    }
}
