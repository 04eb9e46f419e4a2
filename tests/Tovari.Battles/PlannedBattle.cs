namespace Tovari.Battles;

/// <summary>Simulates a battle with a plan: places the platoons on time, and delays each skill until its platoon is fighting.</summary>
public class PlannedBattle
{
    private const int FULL_PERCENTAGE = 100;

    private readonly BattleRecording recording;
    private readonly HeadlessBattle battle;
    private readonly Queue<Plan.Step> platoons;
    private readonly List<Plan.Step> skills;
    private bool hasUnusedHorn;

    /// <param name="seed">Seed for the battle, and for the random distance between the planned and the actual positions.</param>
    private PlannedBattle(string name, Func<string, Card> getCard, Plan plan, int seed, Player? defender = null)
    {
        plan = plan.WithScatteredPositions(seed);
        recording = BattleRecording.Create(name, [.. plan.Platoons.Select(step => getCard(step.Card))], plan.Camp, seed, plan.GeneralId, plan.GeneralLevel);
        battle = new HeadlessBattle(recording, defender);
        if (int.TryParse(name, out var stage))
            ScoreRules.GetForStage(stage)?.PrepareField(battle.Field);
        hasUnusedHorn = plan.UsesHorn;
        UseInitialReinforcements();
        (platoons, skills) = (new(plan.Platoons.OrderBy(static step => step.Second)), [.. plan.Skills]);
        while (!battle.IsOver)
        {
            AddDueInputs();
            battle.Step();
        }
    }

    private Field Field => battle.Field;

    private BattlePlayer Player => battle.Player;

    /// <summary>
    /// Simulates a battle. Returns a copy of the result that doesn't refer to the field, because the fields of thousands of battles would fill the
    /// memory.
    /// </summary>
    public static BattleResult Fight(StoryStage stage, Plan plan, int seed) =>
        new PlannedBattle(stage.Id.ToString(), stage.GetCard, plan, seed).Player.BattleResult.GetCloneForBattle();

    /// <summary>Simulates a battle in which the attacker can loot the defender's resources.</summary>
    /// <param name="name">The defender's base, as for <see cref="BattleRecording.Create(string, List{Card}, ValueTuple{int, int}, int, int, int)"/>.</param>
    public static BattlePlayer FightForLoot(string name, Player defender, List<Card> cards, Plan plan, int seed) =>
        new PlannedBattle(name, card => cards.Find(own => own.Type.NameShort == card)!, plan, seed, defender).Player;

    /// <summary>Simulates the battle and returns a recording with all inputs of the player.</summary>
    public static BattleRecording Record(StoryStage stage, Plan plan, int seed)
    {
        var fight = new PlannedBattle(stage.Id.ToString(), stage.GetCard, plan, seed);
        fight.recording.ReplaceInputs(fight.Player.EventRecorder);
        return fight.recording;
    }

    /// <summary>
    /// Gives the attacker the reinforcements of a new player without friends, instead of those that <see cref="HeadlessBattle"/> creates from his
    /// cards.
    /// </summary>
    private void UseInitialReinforcements()
    {
        Player.AttackerPlayer.Field.GetAnyMapElement<ReinforcementCastle>()!.ClearUnits();
        Player.AttackerPlayer.InitializeReinforcements();
    }

    private void AddDueInputs()
    {
        // DamagePercentage is the progress towards the reinforcements, which the horn calls.
        if (hasUnusedHorn && Player.DamagePercentage == FULL_PERCENTAGE)
            UseHorn();
        while (platoons.TryPeek(out var platoon) && IsDue(platoon))
            PlacePlatoon(platoons.Dequeue());
        // A loop instead of LINQ, because this runs in every frame.
        foreach (var skill in skills)
        {
            if (!IsDue(skill))
                continue;
            var card = GetCard(skill);
            if (Player.GetSkill(card) is not { CanActivate: true } || !IsFighting(card))
                continue;
            Player.EventRecorder.Add(new SkillEvent(card.Id, Player.Scheduler.GameTime));
            skills.Remove(skill);
            // Only one skill per frame, because this one reduces the skill power only in battle.Step().
            return;
        }
    }

    private void UseHorn()
    {
        hasUnusedHorn = false;
        var general = Player.Team.GetGeneral(Player.AttackerPlayer);
        Player.EventRecorder.Add(new GeneralAbilityEvent(general.TypeId, general.GetEquipmentReinforcementAbility().TypeId, Player.Scheduler.GameTime));
    }

    private bool IsDue(Plan.Step step) => Player.Scheduler.GameTime >= step.Second * Scheduler.FIXED_FPS;

    /// <summary>Returns whether at least half of the card's units are attacking.</summary>
    private bool IsFighting(Card card)
    {
        var (units, attacking) = (0, 0);
        foreach (var unit in Field.Units[BattleSide.Attacker].All)
        {
            if (!unit.IsOwner(card))
                continue;
            units++;
            attacking += unit.IsAttacking ? 1 : 0;
        }
        return units > 0 && 2 * attacking >= units;
    }

    private void PlacePlatoon(Plan.Step platoon)
    {
        var card = GetCard(platoon);
        var (x, y) = platoon.Place!.Value;
        var wantedPosition = Field.Map.GetPosFromXY(x, y);
        var freePosition = Field.IsPlaceable(wantedPosition) ? wantedPosition : Field.FindEmptySpace(1, 1, wantedPosition, (_, _, x, y) => Field.Map.IsOnMap(x, y) && Field.IsPlaceable(x, y));
        var place = Field.Map.GetFixedPointPositionFromMapPosition(freePosition);
        // As in the game, a placeholder selects the platoon's target.
        var placeholder = new DummyUnit(Field, card, BattleSide.Attacker, place, null);
        // Platoons of second 0 are placed before the first frame, because later ones don't get the bonuses of the assault.
        var frame = Player.Scheduler.GameTime - (platoon.Second == 0 ? 1 : 0);
        Player.EventRecorder.Add(new SummonEvent(card.Id, place, placeholder.TargetPos, false, frame));
        placeholder.Destroy();
    }

    private Card GetCard(Plan.Step step)
    {
        foreach (var card in Player.Team.CardList)
        {
            if (card.Type.NameShort == step.Card)
                return card;
        }
        throw new InvalidDataException($"{step.Card} isn't in the team");
    }
}
