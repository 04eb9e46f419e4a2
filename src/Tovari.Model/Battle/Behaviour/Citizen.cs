/*
 * Works as a state machine: policy says what the citizen does, policyTimeRemaining how long, and
 * attentionElem whom or what he attends to. BuildingModeAlgorithm.Step calls LogicUpdate, which
 * advances meetings, time and gaze, and then reads Dirty to learn whether the unit needs a new
 * destination; GetTargetPosition derives that from the policy. Apart from the first random value,
 * the policy changes only in SetPolicy, which also resets what belonged to the old one.
 * GoIntoBuilding ends the citizen by destroying his unit.
 */
namespace Tovari;

/// <summary>
/// Controls a unit in the home base: it strolls around, looks at buildings and people, chats, and goes in and out of buildings. Uses the
/// random generator that isn't synchronised, because none of this is part of a battle.
/// </summary>
public partial class Citizen(Unit unit)
{
    /// <summary>
    /// Durations count calls of LogicUpdate.
    /// </summary>
    private const int STARE_DURATION = 50;
    private const int HALF_STARE_DURATION = 25;
    private const int STARE_REFRESH_RATE = 5;
    /// <summary>
    /// LogicUpdate neither counts this down nor takes it for the end, so such a policy lasts until
    /// other code sets the time to 0 or changes the policy.
    /// </summary>
    private const int UNLIMITED_DURATION = -1;

    // Number of recently visited people and buildings that the citizen doesn't notice when he looks around.
    private const int REMEMBERED_ELEMENT_COUNT = 4;

    /// <summary>
    /// The meeting code reads other.unit, which needs a field, because a primary constructor
    /// parameter can't be reached through another instance.
    /// </summary>
    private readonly Unit unit = unit;
    private readonly FieldElement?[] prevAttentionElem = new FieldElement?[REMEMBERED_ELEMENT_COUNT];
    private readonly Habits habits = Habits.Get(unit.Card.Type.Branch);

    private bool initialized;
    private Personality personality;
    private int[] policyPreferences = [];
    private Policy policy;
    /// <summary>
    /// At 0 the next LogicUpdate chooses a new policy; a negative value means no limit.
    /// </summary>
    private int policyTimeRemaining;
    private bool dirty;
    private int nextLookAroundTime;
    private FieldElement? stareElem;
    /// <summary>
    /// Updates until the citizen next turns to stareElem; 0 means that he doesn't turn.
    /// </summary>
    private int stareRefreshTime;
    private MapElement? homeElem;
    private FieldElement? attentionElem;

    public enum Personality
    {
        Average,
        Active,
        Slow,
        Count,
    }

    /// <summary>
    /// The values are indexes into policyPreferences, and Count gives its length, so Count must
    /// stay last.
    /// </summary>
    public enum Policy
    {
        Immobile,
        Wander,
        Interact,
        Conversation,
        GotoBuilding,
        RunCircles,
        Count,
    }

    /// <summary>The building where the citizen lives, or null.</summary>
    public MapElement? Home => homeElem;

    /// <summary>Whether the citizen has changed his plans since the last read. Reading resets the value.</summary>
    public bool Dirty
    {
        // BuildingModeAlgorithm.Step relies on this read. A second reader would take the signal
        // away, and the unit would keep its old destination.
        get
        {
            var value = dirty;
            dirty = false;
            return value;
        }
    }

    /// <summary>Whether the citizen ignores everything around him, because he lives in an evolution laboratory.</summary>
    private bool IsConcentrated => homeElem is EvolutionLaboratory;

    /// <summary>
    /// A chatting citizen also reports Move, although GetTargetPosition keeps him where he stands.
    /// </summary>
    public AlgorithmState GetState() => policy == Policy.Immobile ? AlgorithmState.None : AlgorithmState.Move;

    public string GetPolicyLetter() => policy switch
    {
        Policy.Immobile => ".",
        Policy.Wander => "?",
        Policy.Interact => "!",
        Policy.Conversation => "~",
        Policy.GotoBuilding => "*",
        Policy.RunCircles => "O",
        _ => "",
    };

    public void MarkHome(MapElement mapElem)
    {
        var hadHome = homeElem != null;
        // A citizen on his way to the old home now heads for the new one.
        if (hadHome && attentionElem == homeElem)
            attentionElem = mapElem;
        // Set before the field is told, so that Home already returns the new building. The first
        // home is set without telling the field.
        homeElem = mapElem;
        if (hadHome)
            unit.Field.OnBuildModeUnitHomeChange(unit, this);
    }

    /// <summary>
    /// Called when a building was replaced, for example by an upgrade. If it was the citizen's home or destination, the new building takes its place.
    /// </summary>
    public void OnBuildingUpgraded(MapElement former, MapElement successor)
    {
        if (homeElem == former)
            MarkHome(successor);
        else if (attentionElem == former)
            attentionElem = successor;
    }

    public void MarkVisited(FieldElement elem)
    {
        // Array.Copy handles the overlap correctly: [A, B, C, D] becomes [E, A, B, C] when E is
        // added, and D can be noticed again.
        Array.Copy(prevAttentionElem, 0, prevAttentionElem, 1, REMEMBERED_ELEMENT_COUNT - 1);
        prevAttentionElem[0] = elem;
    }

    public void LogicUpdate()
    {
        if (!initialized)
            Randomize();
        // Comes before the time check, because a chat that starts here or an attention that is
        // cancelled here sets a new policy and a new time.
        UpdateWaiting();
        UpdateAttention();
        if (policyTimeRemaining == 0)
        {
            // Without this, ChoosePolicy would see attentionElem and return Interact again. After
            // a stare, policy is Immobile and the attention is kept, which is how looking at
            // something leads to walking there.
            if (policy is Policy.Interact or Policy.Conversation)
                CancelAttention();
            SetRandomPolicy();
        }
        else if (policyTimeRemaining > 0)
            policyTimeRemaining--;
        UpdateGaze();
        // The citizen's cell can't be walked on any more, for example because a building now
        // covers it, so he leaves the field.
        if (unit.Field.ReachableMap[unit.MapPosition] == 0)
            GoIntoBuilding(FindShelter());
    }

    /// <summary>
    /// Runs in the first LogicUpdate and not in the constructor, so a home marked before then
    /// counts in the preferences. The personality must be drawn before SetWalkingSpeed, which
    /// depends on it.
    /// </summary>
    private void Randomize()
    {
        initialized = true;
        personality = (Personality)RandomUtils.RangeNonSync(0, (int)Personality.Count);
        SetPolicyPreferences();
        SetWalkingSpeed();
        policy = (Policy)RandomUtils.RangeNonSync(0, (int)Policy.Count);
    }

    private void SetPolicyPreferences()
    {
        // Weights for the draw in ChoosePolicy. Interact, Conversation and RunCircles keep 0,
        // because they come from attentionElem, StartChat and IsConcentrated instead.
        policyPreferences = new int[(int)Policy.Count];
        // A branch that isn't listed in Habits.Get has Range 0 and can only stand still, unless it
        // has a home.
        if (habits.Range > 0)
        {
            policyPreferences[(int)Policy.Immobile] = RandomUtils.RangeNonSync(100, 150);
            policyPreferences[(int)Policy.Wander] = RandomUtils.RangeNonSync(300, 400);
            if (habits.Visits)
                policyPreferences[(int)Policy.GotoBuilding] = RandomUtils.RangeNonSync(300, 400);
        }
        else
        {
            LogService.LogWarning("Policy preferences not set for branch: " + unit.Card.Type.Branch);
            policyPreferences[(int)Policy.Immobile] = 1;
        }
        // Lets branches that don't visit buildings return to their own home now and then.
        if (homeElem != null && policyPreferences[(int)Policy.GotoBuilding] == 0)
            policyPreferences[(int)Policy.GotoBuilding] = RandomUtils.RangeNonSync(150, 200);
    }

    /// <summary>Makes fast units walk slower than in battle. The fastest are slowed down most.</summary>
    private void SetWalkingSpeed()
    {
        unit.VelocityValue.Reset();
        var marchingSpeed = unit.VelocityValue.Value;
        // At an average personality, 40 becomes (40 + 20) / 3 = 20 and 100 becomes 40. A speed of
        // 7 would rise to 9, so the test below leaves it alone.
        var strollingSpeed = (marchingSpeed + GetByPersonality(20, 22, 18)) / 3;
        if (marchingSpeed >= strollingSpeed)
            unit.VelocityValue.SetStaticValue(strollingSpeed, int.MaxValue / 2, Raiser.Type.HQ, false, this);
    }

    /// <summary>
    /// The arguments are in the order average, active, slow. Active citizens get a higher number
    /// for speed but a lower one for the length of a hop.
    /// </summary>
    private int GetByPersonality(int average, int active, int slow) => personality switch
    {
        Personality.Active => active,
        Personality.Slow => slow,
        _ => average,
    };

    private void SetRandomPolicy()
    {
        SetPolicy(ChoosePolicy());
        SetLookAroundTime();
    }

    private Policy ChoosePolicy()
    {
        if (IsConcentrated)
            return Policy.RunCircles;
        if (attentionElem != null)
            return Policy.Interact;
        // With the weights 120, 350, 0, 0, 350, 0 and a draw of 500, the rest is 380, then 30
        // after Wander, and falls below 0 at index 4, GotoBuilding. A weight of 0 can't be chosen,
        // since it doesn't lower the draw.
        var draw = RandomUtils.RangeNonSync(0, policyPreferences.Sum());
        for (var i = 0; i < policyPreferences.Length; i++)
        {
            draw -= policyPreferences[i];
            if (draw < 0)
                return (Policy)i;
        }
        return Policy.Immobile;
    }

    private void SetPolicy(Policy newPolicy)
    {
        (dirty, stareElem, stareRefreshTime) = (true, null, 0);
        // Both policies look for their path anew when the next position is requested.
        if (newPolicy is Policy.GotoBuilding or Policy.Interact)
            path = null;
        // Frees the citizen to choose a building himself; the element he attended to before counts
        // as visited.
        if (newPolicy == Policy.GotoBuilding)
            CancelAttention();
        // -1 allows any direction for the first step. A citizen who was already strolling keeps
        // his direction.
        if (newPolicy == Policy.Wander && policy != Policy.Wander)
            (wanderDirection, wanderAvoidDirection) = (-1, -1);
        policy = newPolicy;
        policyTimeRemaining = newPolicy switch
        {
            Policy.Wander => RandomUtils.RangeNonSync(300, 600),
            Policy.Immobile => RandomUtils.RangeNonSync(100, 400),
            _ => UNLIMITED_DURATION,
        };
    }

    /// <summary>
    /// int.MaxValue practically stops a concentrated citizen from looking around.
    /// </summary>
    private void SetLookAroundTime() => nextLookAroundTime = IsConcentrated ? int.MaxValue : RandomUtils.RangeNonSync(20, 400);

    private void StareAt(FieldElement elem, int duration)
    {
        // Must come first, because it clears stareElem and sets a random time. attentionElem isn't
        // touched.
        SetPolicy(Policy.Immobile);
        (stareElem, policyTimeRemaining) = (elem, duration);
        // With 1, the citizen turns at the next UpdateGaze. For a building the value stays 0, so
        // he doesn't turn.
        if (elem is Unit)
            stareRefreshTime = 1;
    }

    private void UpdateGaze()
    {
        // The decrement stands last, so that it only happens during a stare. After the first turn,
        // the next ones follow every 5 updates, to keep up with a person who moves.
        if (stareRefreshTime <= 0 || stareElem == null || policy is not (Policy.Immobile or Policy.Conversation) || --stareRefreshTime > 0)
            return;
        stareRefreshTime = STARE_REFRESH_RATE;
        TurnTo(stareElem);
    }

    private void TurnTo(FieldElement elem)
    {
        var offset = elem.GetCenterPosition() - unit.Position;
        unit.SetDirection(offset.x, offset.y, true);
    }

    /// <summary>Removes the unit. After a while a new one with the same card comes out of the building.</summary>
    private void GoIntoBuilding(MapElement? mapElem)
    {
        // The home goes before the given building. If there is neither, no successor is queued and
        // the unit just disappears.
        if ((homeElem ?? mapElem) is { } building)
            unit.Field.EnqueueBuildModeUnit(building, unit.Card, RandomUtils.RangeNonSync(50, 200), building == homeElem);
        unit.Destroy();
    }

    /// <summary>Returns the building to enter when the citizen's cell is no longer walkable.</summary>
    private MapElement? FindShelter()
    {
        if (homeElem != null)
            return homeElem;
        var field = unit.Field;
        var branch = unit.Card.Type.Branch;
        var here = field.GetMapElement(unit.MapPosition);
        // The building on the citizen's own cell is preferred if it interests him. Otherwise the
        // choices below go from an interesting building anywhere, through the one on this cell and
        // the nearest, to one that can be entered at all. The result can be null.
        if (here != null && CheckMapElemType(here) && InterestedInBuilding(branch, here.MapType))
            return here;
        return field.MapElements.Find(element => !element.IsBeingMoved && InterestedInBuilding(branch, element.MapType))
            ?? (here != null && CheckMapElemType(here) ? here : null)
            ?? field.GetNearestMapElement<Building>(unit.Position)
            ?? field.MapElements.Find(element => !element.IsBeingMoved && CheckMapElemType(element));
    }

    /// <summary>Returns whether citizens can go into the element.</summary>
    public static bool CheckMapElemType(MapElement mapElem) => mapElem is Building or TrapAmbush;

    /// <summary>
    /// Rams, catapults, war elephants and berserkers get false for each type, so without a home
    /// FindShelter passes over both choices by interest for them.
    /// </summary>
    public static bool InterestedInBuilding(CardBranch branch, MapType mapType) => mapType switch
    {
        MapType.ResourceProduction or MapType.ResourceStorage => branch == CardBranch.Bandit,
        MapType.Castle => branch is not (CardBranch.Ram or CardBranch.Catapult or CardBranch.WarElephant or CardBranch.Berserker),
        MapType.Cannon or MapType.Ballista or MapType.FireArcherTower or MapType.SpearLauncher =>
            branch is CardBranch.Archer or CardBranch.ArcheryCavalry,
        MapType.Railgun or MapType.TovariMortar => branch == CardBranch.Soldier,
        _ => false,
    };

    /// <summary>
    /// Interests and field of view of a branch: citizens see up to Range cells far, and up to Angle (in 1/256 radian) to either side.
    /// </summary>
    private readonly record struct Habits(int Range, int Angle, bool Chats, bool Hops, bool Visits)
    {
        /// <summary>
        /// A full turn is 2π * 256, about 1608. An angle to one side is at most half of that, so
        /// this limit excludes nothing.
        /// </summary>
        private const int FULL_TURN_ANGLE = 1608;

        /// <summary>
        /// The default value has Range 0, which SetPolicyPreferences takes as the sign of an
        /// unlisted branch; a new branch needs a line here to walk around.
        /// </summary>
        public static Habits Get(CardBranch branch) => branch switch
        {
            CardBranch.Soldier => new(10, 256, true, true, true),
            CardBranch.Archer => new(20, 256, true, true, true),
            CardBranch.HeavySoldier => new(5, 128, true, false, true),
            CardBranch.Bandit => new(5, FULL_TURN_ANGLE, true, true, true),
            CardBranch.Ram => new(3, FULL_TURN_ANGLE, false, false, false),
            CardBranch.Cavalry => new(6, 128, false, false, false),
            CardBranch.ArcheryCavalry => new(12, 256, false, false, true),
            CardBranch.Medic => new(9, 256, true, true, true),
            CardBranch.Catapult => new(9, FULL_TURN_ANGLE, false, false, false),
            CardBranch.WarElephant => new(7, 800, false, false, false),
            CardBranch.Mage => new(9, 256, true, true, true),
            CardBranch.Berserker => new(3, FULL_TURN_ANGLE, false, false, false),
            CardBranch.HeavyCavalry => new(3, 80, false, false, false),
            _ => default,
        };
    }
}
