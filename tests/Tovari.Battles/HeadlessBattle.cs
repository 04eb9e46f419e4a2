/*
 * Sets up a complete battle from a recording and lets the caller advance it frame by frame. The
 * constructor creates the attacker, prepares the town and starts the battle; afterwards the caller
 * repeats Step until IsOver. Calling UseReadySkill after a step makes the attacker use his skills.
 * These go into the event recorder like other inputs, so a battle can be repeated from its
 * recorder without calling UseReadySkill again.
 */
namespace Tovari.Battles;

/// <summary>A battle without graphics.</summary>
public class HeadlessBattle
{
    public const long ATTACKER_ID = 1;
    /// <summary>
    /// Only for the substitute owner that is created if the caller passes no defender; a given
    /// defender keeps his own ID.
    /// </summary>
    public const long DEFENDER_ID = 2;

    /// <summary>
    /// A team of five cards thus has 40 units waiting in its castle.
    /// </summary>
    private const int REINFORCEMENTS_PER_CARD = 8;

    /// <param name="defender">The owner of the town, with the resources that can be looted; null if loot doesn't matter.</param>
    public HeadlessBattle(BattleRecording recording, Player? defender = null)
    {
        // Comes first, because both the calculation of the loot and the battle need the attacker.
        var attacker = CreateAttacker(recording);
        // A given defender's town takes precedence, and the recording's field isn't read then.
        Field = defender?.Field ?? recording.ReadField();
        if (defender == null)
        {
            // The result isn't needed: the call is made to give the field an owner, here one with
            // new resources.
            CreatePlayer(DEFENDER_ID, Field, true);
        }
        else
        {
            // Initializes the field as CreatePlayer does, but with the existing owner. His
            // resources are allocated to the town before the lootable part is calculated.
            Field.InitializeCommonContext(defender, true, Field.MapElementMasterType);
            Field.AllocateResourcesForSingleStage(defender.Resources);
            Field.CalculateLootableResources(true, attacker);
        }

        // Gets a constant time instead of the current one, so that repeating a recording doesn't
        // depend on the clock.
        Player = BattlePlayer.Create(Field, attacker, recording.ReadInputs(), recording.Seed, BattleMode.Single, null, DateTime.UnixEpoch);
        Player.BattleStatus.StartBattle();
    }

    public Field Field { get; }

    public BattlePlayer Player { get; }

    /// <summary>
    /// Either condition suffices, so a battle also ends when the scheduler is over without a
    /// decision in the battle status.
    /// </summary>
    public bool IsOver => Player.BattleStatus.IsBattleOver || Player.Scheduler.IsOver;

    /// <summary>Creates a player with the recorded cards as his only team, all spells, and reinforcements of the same cards.</summary>
    public static Player CreateAttacker(BattleRecording recording)
    {
        var (cards, team) = (recording.ReadTeam(), new Team());
        // The attacker needs a base of his own, because his spells and reinforcements come from
        // its buildings.
        var attacker = CreatePlayer(ATTACKER_ID, CreateAttackerBase(recording.Seed, recording.ReadTeam()), false);
        attacker.Cards.AddRange(cards);
        team.CardList.AddRange(cards);
        // Removes the teams that a new player may have, so that the recorded one is the only
        // choice.
        attacker.Teams.Clear();
        attacker.Teams.Add(team);
        // The general must belong to the player before the team refers to him by ID.
        attacker.CreateGeneral(recording.GeneralId, recording.GeneralLevel);
        team.SetGeneral(recording.GeneralId, attacker);
        return attacker;
    }

    public void Step() => Player.LogicUpdate();

    /// <summary>Fires the first skill that is ready, unless recorded inputs remain.</summary>
    public void UseReadySkill()
    {
        // Goes through the cards in team order and skips those without a skill, with a skill that
        // can't be activated yet, or without living units. At most one skill is fired per call.
        var ready = Player.Team.CardList.Find(card => Player.GetSkill(card) is { CanActivate: true } skill && skill.AnyAlive());
        if (ready != null && Player.EventRecorder.ReadSize == 0)
            Player.EventRecorder.Add(new SkillEvent(ready.Id, Player.Scheduler.GameTime));
    }

    public string Describe() =>
        $"{Field.Units[BattleSide.Attacker].Count,3} against {Field.Units[BattleSide.Defence].Count,3} units, {Player.BattleResult.CurrentValue,3} % destroyed, "
        + $"{Player.SkillPower,3} skill power";

    private static Field CreateAttackerBase(int seed, List<Card> reinforcements)
    {
        var field = Field.CreateInitialField(ATTACKER_ID);
        var laboratory = (MagicLaboratory)field.CreateMapElement(0, MapType.MagicLaboratory, 0, 0, findEmpty: true)!;
        // Registers one evolution of each spell, chosen by the seed. The cast to uint keeps the
        // index valid for negative seeds: with three evolutions, seed 7 gives 1 and seed −1 gives
        // 0, whereas a signed remainder would be −1.
        foreach (var spell in Master<SpellType>.GetList().Where(static spell => spell.IsFirstEvolution))
            laboratory.RegisterSpell(spell.Evolutions[(int)((uint)seed % spell.Evolutions.Count)]);
        // Uses the castle of the initial field if there is one, and otherwise builds it on free
        // cells.
        var castle = field.GetAnyMapElement<ReinforcementCastle>()
            ?? (ReinforcementCastle)field.CreateMapElement(0, MapType.ReinforcementCastle, 0, 0, findEmpty: true)!;
        reinforcements.ForEach(card => castle.AddUnit(card, REINFORCEMENTS_PER_CARD));
        return field;
    }

    /// <summary>Creates a player and makes him the owner of the field.</summary>
    private static Player CreatePlayer(long id, Field field, bool isBattle)
    {
        // Player and field refer to each other: the player gets the field here, and the field gets
        // its owner in the next statement.
        var player = new Player { Id = id, Field = field, Resources = new UserResources(id) };
        field.InitializeCommonContext(player, isBattle, field.MapElementMasterType);
        return player;
    }
}
