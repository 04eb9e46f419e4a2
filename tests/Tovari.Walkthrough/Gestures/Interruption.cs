namespace Tovari.Walkthrough;

/// <summary>An event that happens while the player does something else, such as a message that appears.</summary>
internal sealed record Interruption(string Name, Change Changes, Action<WalkGame> Begin)
{
    /// <summary>Name of the event that pauses the battle and blocks the player's input for a moment, as the cut-in of a skill does.</summary>
    public const string SkillEffect = "effect";

    /// <summary>Name of the event that fills up the skill power.</summary>
    public const string MoraleGain = "morale";

    /// <summary>Name of the event that ends the battle, as if its time were over.</summary>
    public const string BattleEnd = "end";

    public static readonly IReadOnlyList<Interruption> All =
    [
        // The view may change, too, because a zoom by the mouse wheel continues while the message opens.
        new("message", Change.Window | Change.View, static _ =>
        {
            if (GUIViewNGUI.GetFirstView<MessageBoxUIView>() == null)
                new MessageBoxUIAction("", "急な知らせ").Perform();
        }),
        new("notice", Change.None, static _ => new NotificationLabelUIAction("急な知らせ", Engine.Color.White).Perform()),
        // The view may change, too: the camera isn't kept within the land while the sentence is shown, and may have to return afterwards.
        new("sentence", Change.Window | Change.View, static game =>
        {
            var sentence = new NavigationUIAction(default(NavigationTextInfo), null);
            sentence.Perform();
            game.RunLater(0.3f, sentence.Close);
        }),
        new("answer", Change.None, static game =>
        {
            Loader.AwaitedAnswerCount++;
            Loader.FixActive();
            game.RunLater(0.2f, GameLogicComponent.DecrementWaitingFutureCount);
        }),
        new(SkillEffect, Change.None, static game =>
        {
            if (Battle == null)
                return;
            BattlePause.Begin();
            game.RunLater(1.1f, BattlePause.End);
        }),
        // Fills up the skill power, as the destruction of many buildings would. Neither the server nor a replay receives this change.
        new(MoraleGain, Change.None, static _ =>
        {
            if (Battle is { Field.IsAssaulted: true } battle)
                battle.AddSkillPower(battle.MaxSkillPower, AbilityEnemyCategory.None);
        }),
        // Lists no changes, because SideEffectChecker allows all of them when the phase of the battle changes.
        new(BattleEnd, Change.None, static _ =>
        {
            if (Battle is { Field.IsAssaulted: true } battle)
                battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.TIME_UP);
        }),
    ];

    /// <summary>All events except those that change the course of a battle.</summary>
    public static readonly IReadOnlyList<Interruption> AnytimeInterruptions = All.Where(static it => it.Name is not (MoraleGain or BattleEnd)).ToList();

    /// <summary>
    /// The current battle or replay; null if there is none. Also null while a message reports that the session has ended, although the session
    /// keeps its last field.
    /// </summary>
    private static BattlePlayer? Battle
        => GameEnvironment.GetGameLogicComponent() is { IsVisibledRestartDialog: false } session ? session.Field?.BattlePlayer : null;
}
