/*
 * Adds the opponent, the result and a replay button to the common timeline row. Initialize lets
 * the base class fill the sender, time and text, then shows the battle and connects the button. A
 * tap starts the replay through the session, and its callback arranges the return to the player's
 * own timeline.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a post with a shared battle.</summary>
public class TimeLineShareReplayScrollComponent : TimeLineScrollItemComponent
{
    [TemplateField] private Label historyTypeLabel;
    [TemplateField] private Label targetNameLabel;
    [TemplateField] private Label breakPercentLabel;
    [TemplateField] private Label trophyLabel;
    [TemplateField] private SpriteWidget trophySprite;
    [TemplateField] private SpriteWidget[] stars = [];
    [TemplateField] private SceneObject attackInfos;
    [TemplateField] private VKUIButtonComponent replayButton;

    public override void Initialize(TweetMessage tweetMessage, TimeLineCache cache)
    {
        base.Initialize(tweetMessage, cache);
        // Any other kind of post keeps just the common parts; the battle parts stay as the
        // template has them.
        if (tweetMessage is not ShareReplayTweetMessage battle)
            return;
        ShowBattle(battle);
        replayButton.IsEnabled = GameLogicComponent.CanReplay(battle);
        replayButton.ClickEvent += _ => Play(battle);
    }

    /// <summary>Plays the replay, then opens the player's own timeline.</summary>
    private static void Play(ShareReplayTweetMessage battle)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        // The callback doesn't open the timeline itself. It registers an observer, so that the
        // timeline opens only when the session reports that the main UI has been built.
        session.PlayReplay(battle.ReplayId, battle.Kind.ToReplayMode(), battle.UserId,
            () => session.FinishBuildMainUIOnlyOnceObservers += static () => TimeLineUIAction.CreateForOwnTimeline().Perform());
    }

    /// <summary>Shows the battle. Its result is hidden if the author of the post was the defender.</summary>
    private void ShowBattle(ShareReplayTweetMessage battle)
    {
        var isAttack = battle.HistoryType == BattleHistoryType.ATTACK;
        historyTypeLabel.Text = isAttack ? "攻撃相手" : "防衛相手";
        targetNameLabel.Text = battle.BattleTargetName ?? "";
        // For a defense this object is hidden, but the labels below are still filled.
        attackInfos.SetActive(isAttack);
        breakPercentLabel.Text = battle.BreakPercent + "%";
        trophyLabel.Text = battle.GetTrophy.ToString();
        // The icon is shown for these two kinds only, while the trophy number is written for every
        // kind.
        trophySprite.SceneObject.SetActive(battle.Kind is BattleKind.NORMAL or BattleKind.LEAGUE);
        trophySprite.SpriteName = UIUtils.ToIconSpriteName(battle.Kind);
        UIUtils.UpdateStarSprites(stars, battle.StarCount);
    }
}
