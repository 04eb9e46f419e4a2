namespace Tovari.Battles;

/// <summary>
/// A plan for the attack on a town: the positions of the headquarters and the platoons, the time at which each platoon is placed, and the time
/// from which each skill may be used. <see cref="Options.Help"/> describes the file format.
/// </summary>
public class Plan
{
    private const int LAST_CELL = Field.EXPECTED_WIDTH - 1;

    /// <summary>
    /// <see cref="CreateStormAttack"/> uses no skill before this time, because the platoons need about that long to reach the town.
    /// </summary>
    private const int SECONDS_TO_TOWN = 10;

    /// <summary>Radius of a group of platoons, in cells: the range in which the first general helps units.</summary>
    private const int MAX_GROUP_DISTANCE = 30;

    /// <summary>
    /// Sorted: first the platoons, then the skills, each by time. The order affects the result of a battle, so it must be the same after a plan has
    /// been saved and read again.
    /// </summary>
    private readonly List<Step> steps;

    public Plan((int X, int Y) camp, IEnumerable<Step> steps) =>
        (Camp, this.steps) = (camp, [.. steps.OrderBy(static step => step.Place == null).ThenBy(static step => step.Second)]);

    /// <param name="Place">The cell of the platoon; null for a skill.</param>
    public readonly record struct Step(int Second, string Card, (int X, int Y)? Place);

    public (int X, int Y) Camp { get; }

    /// <summary>The middle of the largest group of platoons.</summary>
    public (int X, int Y) LargestGroupCentre
    {
        get
        {
            var places = Platoons.Select(static platoon => platoon.Place!.Value).ToList();
            var group = places.ConvertAll(place => places.FindAll(other => IsNear(place, other))).MaxBy(static near => near.Count)!;
            return ((int)group.Average(static place => place.X), (int)group.Average(static place => place.Y));
        }
    }

    /// <summary>Whether the general's ability (the horn) is used as soon as it is available.</summary>
    public bool UsesHorn { get; init; }

    public int GeneralId { get; init; } = BattleRecording.FIRST_GENERAL_ID;

    public int GeneralLevel { get; init; } = 1;

    public IEnumerable<Step> Platoons => steps.Where(static step => step.Place != null);

    public IEnumerable<Step> Skills => steps.Where(static step => step.Place == null);

    /// <summary>Returns the saved plan of a stage; null if there is none.</summary>
    public static Plan? ReadForStage(int stageId)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "Plans", stageId + ".plan");
        return File.Exists(file) ? Read(file) : null;
    }

    public static Plan Read(string file)
    {
        var (camp, steps) = (default((int, int)?), new List<Step>());
        foreach (var (number, line) in File.ReadLines(file).Index())
        {
            var words = line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words is ["camp", var campX, var campY] && int.TryParse(campX, out var x) && int.TryParse(campY, out var y))
                camp = (x, y);
            else if (words is [var time, var card, "skill"] && int.TryParse(time, out var second))
                steps.Add(new(second, card, null));
            else if (words is [var start, var platoon, var left, var top] && int.TryParse(start, out second) && int.TryParse(left, out x) && int.TryParse(top, out y))
                steps.Add(new(second, platoon, (x, y)));
            else if (words is not [])
                throw new InvalidDataException($"{file}({number + 1}): {line.Trim()} isn't a step of a plan. --help explains the format");
        }
        return new(camp ?? throw new InvalidDataException(file + " has no line with the position of the camp"), steps);
    }

    /// <summary>Creates a plan that places all platoons at once, side by side in front of the headquarters, and uses no skills.</summary>
    public static Plan CreateLazyAttack(IReadOnlyList<string> cards, AttackPosition attackPosition) =>
        new(attackPosition.Camp, cards.Select((card, index) => new Step(0, card, attackPosition.GetCardCell(index))));

    /// <summary>Creates a plan like <see cref="CreateLazyAttack"/> that also uses all skills and the general's ability.</summary>
    public static Plan CreateStormAttack(IReadOnlyList<string> cards, AttackPosition attackPosition) =>
        new(attackPosition.Camp, CreateLazyAttack(cards, attackPosition).Platoons.Concat(cards.Select(static card => new Step(SECONDS_TO_TOWN, card, null)))) { UsesHorn = true };

    /// <summary>Returns the plan without skills and the general's ability, and with the first general at level 1.</summary>
    public Plan WithoutSkills() => new(Camp, Platoons);

    /// <summary>
    /// Returns the plan with the headquarters at the opposite end of the map, without the general's ability, and with the first general at level 1.
    /// </summary>
    public Plan WithDistantCamp() => new((LAST_CELL - Camp.X, LAST_CELL - Camp.Y), Platoons.Concat(Skills));

    public Plan WithGeneral(int level, int id = BattleRecording.FIRST_GENERAL_ID) =>
        new(Camp, Platoons.Concat(Skills)) { UsesHorn = UsesHorn, GeneralId = id, GeneralLevel = level };

    /// <summary>Returns the same attack from another side.</summary>
    /// <param name="quarters">The rotation in quarter turns.</param>
    public Plan Rotate(int quarters) => Move(place =>
    {
        for (var i = 0; i < quarters; i++)
            place = (LAST_CELL - place.Y, place.X);
        return place;
    });

    /// <summary>Returns the plan with each position moved at random by up to one cell, because players don't hit the exact cell.</summary>
    public Plan WithScatteredPositions(int seed)
    {
        var random = new Random(seed);
        return Move(place => (Math.Clamp(place.X + random.Next(-1, 2), 0, LAST_CELL), Math.Clamp(place.Y + random.Next(-1, 2), 0, LAST_CELL)));
    }

    /// <summary>Returns the plan in its file format.</summary>
    public override string ToString()
    {
        var lines = steps.Select(static step => $"{step.Second} {step.Card} {(step.Place is { } place ? $"{place.X} {place.Y}" : "skill")}");
        return $"camp {Camp.X} {Camp.Y}\n{string.Join('\n', lines)}\n";
    }

    private static bool IsNear((int X, int Y) one, (int X, int Y) other) =>
        (one.X - other.X) * (one.X - other.X) + (one.Y - other.Y) * (one.Y - other.Y) <= MAX_GROUP_DISTANCE * MAX_GROUP_DISTANCE;

    private Plan Move(Func<(int X, int Y), (int X, int Y)> move) =>
        new(move(Camp), steps.Select(step => step with { Place = step.Place is { } place ? move(place) : null })) { UsesHorn = UsesHorn, GeneralId = GeneralId, GeneralLevel = GeneralLevel };
}
