namespace Tovari.Battles;

/// <summary>
/// How somebody means to attack a stage: where his camp and his platoons stand, when they set out, and from when on he wants their
/// skills. <see cref="Options.Help"/> says how it is written.
/// </summary>
public class Plan
{
    private const int LAST = Field.EXPECTED_WIDTH - 1;
    private const int SECONDS_TO_THE_TOWN = 10;

    /// <summary>In cells: as far as a general is heard.</summary>
    private const int NEAR = 30;

    /// <summary>As they are written. Battles depend on the order of the platoons, and a plan must go the same way once it is read again.</summary>
    private readonly List<Step> steps;

    public Plan((int X, int Y) camp, IEnumerable<Step> steps) =>
        (Camp, this.steps) = (camp, [.. steps.OrderBy(static step => step.Place == null).ThenBy(static step => step.Second)]);

    /// <param name="Place">None for a skill.</param>
    public readonly record struct Step(int Second, string Card, (int X, int Y)? Place);

    public (int X, int Y) Camp { get; }

    /// <summary>Amid the largest group of platoons.</summary>
    public (int X, int Y) Centre
    {
        get
        {
            var places = Platoons.Select(static platoon => platoon.Place!.Value).ToList();
            var group = places.ConvertAll(place => places.FindAll(other => IsNear(place, other))).MaxBy(static near => near.Count)!;
            return ((int)group.Average(static place => place.X), (int)group.Average(static place => place.Y));
        }
    }

    /// <summary>Blows the general's horn as soon as it can be heard.</summary>
    public bool HasHorn { get; init; }

    public int GeneralId { get; init; } = BattleRecording.FIRST_GENERAL;

    public int GeneralLevel { get; init; } = 1;

    public IEnumerable<Step> Platoons => steps.Where(static step => step.Place != null);

    public IEnumerable<Step> Skills => steps.Where(static step => step.Place == null);

    /// <summary>The one that is kept for a stage.</summary>
    public static Plan? Find(int stageId)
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
                throw new InvalidDataException($"{file}({number + 1}): {line.Trim()} is no step of a plan; --help tells how they are written");
        }
        return new(camp ?? throw new InvalidDataException(file + " has no camp"), steps);
    }

    /// <summary>All platoons side by side before the camp, at once and without a skill.</summary>
    public static Plan Lazy(IReadOnlyList<string> cards, Approach approach) =>
        new(approach.Camp, cards.Select((card, index) => new Step(0, card, approach.GetCard(index))));

    /// <summary>Lazy, but with every skill and the horn as soon as they help.</summary>
    public static Plan Storm(IReadOnlyList<string> cards, Approach approach) =>
        new(approach.Camp, Lazy(cards, approach).Platoons.Concat(cards.Select(static card => new Step(SECONDS_TO_THE_TOWN, card, null)))) { HasHorn = true };

    public Plan WithoutSkills() => new(Camp, Platoons);

    /// <summary>With the camp at the other end of the map.</summary>
    public Plan WithFarCamp() => new((LAST - Camp.X, LAST - Camp.Y), Platoons.Concat(Skills));

    public Plan WithGeneral(int level, int id = BattleRecording.FIRST_GENERAL) =>
        new(Camp, Platoons.Concat(Skills)) { HasHorn = HasHorn, GeneralId = id, GeneralLevel = level };

    /// <summary>The same attack from another side.</summary>
    /// <param name="quarters">Of a turn.</param>
    public Plan Turn(int quarters) => Move(place =>
    {
        for (var i = 0; i < quarters; i++)
            place = (LAST - place.Y, place.X);
        return place;
    });

    /// <summary>Players don't hit the cell that they mean.</summary>
    public Plan Scatter(int seed)
    {
        var random = new Random(seed);
        return Move(place => (Math.Clamp(place.X + random.Next(-1, 2), 0, LAST), Math.Clamp(place.Y + random.Next(-1, 2), 0, LAST)));
    }

    /// <summary>As it is read.</summary>
    public override string ToString()
    {
        var lines = steps.Select(static step => $"{step.Second} {step.Card} {(step.Place is { } place ? $"{place.X} {place.Y}" : "skill")}");
        return $"camp {Camp.X} {Camp.Y}\n{string.Join('\n', lines)}\n";
    }

    private static bool IsNear((int X, int Y) one, (int X, int Y) other) =>
        (one.X - other.X) * (one.X - other.X) + (one.Y - other.Y) * (one.Y - other.Y) <= NEAR * NEAR;

    private Plan Move(Func<(int X, int Y), (int X, int Y)> move) =>
        new(move(Camp), steps.Select(step => step with { Place = step.Place is { } place ? move(place) : null })) { HasHorn = HasHorn, GeneralId = GeneralId, GeneralLevel = GeneralLevel };
}
