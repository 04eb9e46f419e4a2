namespace Tovari.Walkthrough;

/// <summary>What comes by itself while a player does something else.</summary>
internal sealed record Happening(string Name, Change Changes, Action<WalkGame> Begin)
{
    /// <summary>That of a skill, which plays over the whole screen.</summary>
    public const string Effect = "effect";
    public const string Morale = "morale";
    public const string End = "end";

    public static readonly IReadOnlyList<Happening> All =
    [
        // A wheel that turns just as it comes up still reaches the field.
        new("message", Change.Window | Change.View, static _ =>
        {
            if (GUIViewNGUI.GetFirstView<MessageBoxUIView>() == null)
                new MessageBoxUIAction("", "急な知らせ").Perform();
        }),
        new("notice", Change.None, static _ => new NotificationLabelUIAction("急な知らせ", Engine.Color.White).Perform()),
        // The view waits until all is said, and only then swings to rest.
        new("sentence", Change.Window | Change.View, static game =>
        {
            var sentence = new NavigationUIAction(default(NavigationTextInfo), null);
            sentence.Perform();
            game.Plan(0.3f, sentence.Close);
        }),
        new("answer", Change.None, static game =>
        {
            Loader.AwaitedAnswers++;
            game.Plan(0.2f, static () => Loader.AwaitedAnswers--);
        }),
        new(Effect, Change.None, static game =>
        {
            if (Battle == null)
                return;
            BattlePause.Begin();
            game.Plan(1.1f, BattlePause.End);
        }),
        // As from many fallen houses. Neither a server nor a replay knows of it.
        new(Morale, Change.None, static _ =>
        {
            if (Battle is { Field.IsAssaulted: true } battle)
                battle.AddSkillPower(battle.MaxSkillPower, AbilityEnemyCategory.None);
        }),
        // What comes with it counts as that of another phase.
        new(End, Change.None, static _ =>
        {
            if (Battle is { Field.IsAssaulted: true } battle)
                battle.BattleStatus.EndBattleLate(BattleResult.BattleEndCauseType.TIME_UP);
        }),
    ];

    /// <summary>What may come at any time.</summary>
    public static readonly IReadOnlyList<Happening> Usual = All.Where(static it => it.Name is not (Morale or End)).ToList();

    private static BattlePlayer? Battle => GameEnvironment.GetGameLogicComponent()?.Field?.BattlePlayer;
}
