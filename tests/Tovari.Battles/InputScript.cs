namespace Tovari.Battles;

/// <summary>Creates the inputs of an attacker, from a text file or by a simple plan.</summary>
public static class InputScript
{
    /// <summary>Distance of the cards from the edge, in cells. No building blocks the cells there.</summary>
    private const int DISTANCE_FROM_EDGE = 3;

    /// <summary>Largest distance between neighbouring cards, in cells, so that a small team isn't spread along the whole edge.</summary>
    private const int MAX_CARD_DISTANCE = 8;

    private const int FRAMES_BETWEEN_CARDS = 50;

    public static EventRecorder Read(string file, Field field, List<Card> team)
    {
        var recorder = CreateRecorder(field);
        foreach (var (number, line) in File.ReadLines(file).Index())
        {
            var words = line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            try
            {
                recorder.Add(ReadInput(words, field, team));
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                throw new InvalidDataException($"{file}({number + 1}): {line.Trim()} isn't a valid input. --help lists all inputs", error);
            }
        }
        return recorder;
    }

    /// <summary>
    /// Returns the inputs that place the headquarters in the upper left corner, start the assault, and place one card per second along the left edge.
    /// </summary>
    public static EventRecorder CreateAttackInputs(Field field, List<Card> team)
    {
        var recorder = CreateAssaultStart(field, (0, 0));
        var height = HQ.GetBaseRooms().GetLength(0);
        var distance = Math.Min((field.Map.Height - height - DISTANCE_FROM_EDGE) / team.Count, MAX_CARD_DISTANCE);
        for (var i = 0; i < team.Count; i++)
        {
            var place = new VectorFixedPoint2(DISTANCE_FROM_EDGE, height + DISTANCE_FROM_EDGE + i * distance) + VectorFixedPoint2.HALF;
            recorder.Add(new SummonEvent(team[i].Id, place, GetCastlePosition(field), false, i * FRAMES_BETWEEN_CARDS));
        }
        return recorder;
    }

    /// <summary>Returns the inputs that place the headquarters in the free space nearest to the cell and start the assault.</summary>
    public static EventRecorder CreateAssaultStart(Field field, (int X, int Y) camp)
    {
        var recorder = CreateRecorder(field);
        var (width, height) = (HQ.GetBaseRooms().GetLength(1), HQ.GetBaseRooms().GetLength(0));
        var hq = field.FindEmptySpace(width, height, field.Map.GetPosFromXY(camp.X, camp.Y), field.CheckEmptySpaceHQ);
        // Frame −1 is before the battle.
        recorder.Add(new HQCreationEvent(hq, -1));
        recorder.Add(new AssaultEvent(-1));
        return recorder;
    }

    /// <param name="words">The words of a line such as "150 summon 2 12 44". <see cref="Options.Help"/> describes all inputs.</param>
    private static ControlEvent ReadInput(string[] words, Field field, List<Card> team)
    {
        var frame = int.Parse(words[0]);
        switch (words[1])
        {
            case "hq": return new HQCreationEvent(field.Map.GetPosFromXY(int.Parse(words[2]), int.Parse(words[3])), frame);
            case "assault": return new AssaultEvent(frame);
            case "skill": return new SkillEvent(GetCardId(), frame);
            case "summon": return new SummonEvent(GetCardId(), ReadPosition(3), words.Length > 5 ? ReadPosition(5) : GetCastlePosition(field), false, frame);
            default: throw new FormatException();
        }

        long GetCardId() => team[int.Parse(words[2]) - 1].Id;

        VectorFixedPoint2 ReadPosition(int word) => new VectorFixedPoint2(int.Parse(words[word]), int.Parse(words[word + 1])) + VectorFixedPoint2.HALF;
    }

    private static EventRecorder CreateRecorder(Field field) => new(field, new Scheduler());

    private static VectorFixedPoint2 GetCastlePosition(Field field) => field.Castle!.Position;
}
