using Tovari.Engine;
using Velmora;

namespace Tovari.Content;

/// <summary>Reads a town that players attack. Its map is drawn with letters, each of which covers 2 × 2 cells.</summary>
internal static class StageTownReader
{
    public const string FileExtension = ".base";

    private const int LettersPerRow = Field.EXPECTED_WIDTH / 2;
    private const char FreeCell = '.';

    /// <summary>
    /// Returns the owner of the town, including its buildings. Stops the clock meanwhile, so that every build gives the same result.
    /// </summary>
    public static Player Read(ContentFile file)
    {
        var clock = TimeService.Clock;
        TimeService.Clock = new StoppedClock();
        try
        {
            return ReadOwner(file);
        }
        finally
        {
            TimeService.Clock = clock;
        }
    }

    /// <summary>
    /// Returns whether the town has a building at a position. x and y count the letters of the map from the upper left corner of the field.
    /// </summary>
    public static bool HasBuildingAt(ContentFile file, int x, int y)
    {
        var (rows, left, top) = CenterRows([.. file.ReadText().ReplaceLineEndings("\n").Split('\n').SkipWhile(static line => line != "map").Skip(1)]);
        return rows.ElementAtOrDefault(y - top)?.ElementAtOrDefault(x - left) is not (null or default(char) or FreeCell or ' ');
    }

    private static Player ReadOwner(ContentFile file)
    {
        var lines = file.ReadText().ReplaceLineEndings("\n").Split('\n');
        var owner = new Player(-1, "", fillField: false);
        // New players start with gold, wheat and milk, but a town only has the amounts in its file.
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
            owner.Resources.GetResourceByType(type)!.SetAmount(0);
        // The building that each letter means. Garrison contains the card and the level of its units, such as "9100101:5".
        var buildings = new Dictionary<char, (int Id, string? Garrison)>();
        var mapLineIndex = Array.IndexOf(lines, "map");
        for (var i = 0; i < (mapLineIndex < 0 ? lines.Length : mapLineIndex); i++)
        {
            var words = lines[i].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length > 0 && !words[0].StartsWith('#'))
                ReadLine(words, owner, buildings, new SourcePlace(file.Path, i + 1, 1));
        }
        if (mapLineIndex < 0)
            throw new ContentException(new SourcePlace(file.Path, lines.Length, 1), "BAS01", "The line \"map\" is missing. The map of the town begins below it.");
        PlaceBuildings(lines[(mapLineIndex + 1)..], owner.Field, buildings, (row, column) => new SourcePlace(file.Path, mapLineIndex + 2 + row, column + 1));
        if (owner.Field.Castle == null)
            throw new ContentException(new SourcePlace(file.Path, mapLineIndex + 1, 1), "BAS02", "A town needs a castle");
        return owner;
    }

    /// <summary>Returns the rows of the map without blank ones at the end, and the position that puts the map in the middle of the field.</summary>
    private static (string[] Rows, int Left, int Top) CenterRows(string[] rows)
    {
        rows = [.. rows.Select(static row => row.TrimEnd()).Reverse().SkipWhile(static row => row.Length == 0).Reverse()];
        return (rows, (LettersPerRow - rows.Max(static row => row.Length)) / 2, (LettersPerRow - rows.Length) / 2);
    }

    /// <summary>
    /// Reads a line: "name …", an amount such as "Gold 500", items to win such as "CardAbilityMaterial 84000001 84000003", or the meaning of a
    /// letter, such as "c Cannon 2" with the level that players see. "b Barrack 1 9100101:5" also contains the card and the level of its units.
    /// </summary>
    private static void ReadLine(string[] words, Player owner, Dictionary<char, (int Id, string? Garrison)> buildings, SourcePlace place)
    {
        if (words is ["name", _, ..])
            owner.Name = string.Join(' ', words[1..]);
        else if (words is [var type, var amount] && Enum.TryParse<ResourceType>(type, out var resource) && int.TryParse(amount, out var number))
            owner.Resources.GetResourceByType(resource)!.SetAmount(number);
        else if (words is [var kind, _, ..] && Enum.TryParse<ItemBox.CategoryType>(kind, out var category))
            AddItems(owner, category, words[1..], place);
        else if (words is [[var letter], var name, var level, .. var garrisonWords] && int.TryParse(level, out var displayLevel) && garrisonWords.Length < 2)
            buildings[letter] = (FindBuildingId(name, displayLevel, place), garrisonWords.FirstOrDefault());
        else
            throw new ContentException(place, "BAS03", "Invalid line. Valid ones are \"name …\", \"Gold 500\", \"CardAbilityMaterial 84000001\", \"c Cannon 2\" and \"b Barrack 1 9100101:5\".");
    }

    private static void AddItems(Player owner, ItemBox.CategoryType category, string[] ids, SourcePlace place)
    {
        foreach (var text in ids)
        {
            if (!int.TryParse(text, out var id) || !ItemBox.ExistsItem(category, id))
                throw new ContentException(place, "BAS09", $"There is no {category} {text}");
            owner.ItemBox.AddItem(category, id, 1, ResourceChangeReason.UNKNOWN);
        }
    }

    private static int FindBuildingId(string name, int level, SourcePlace place)
    {
        var building = Array.Find(BuildingNames.All, building => building.Name == name);
        if (building.Name == null)
            throw new ContentException(place, "BAS04", $"There is no building {name}{Spelling.FormatSuggestion(name, Array.ConvertAll(BuildingNames.All, b => b.Name))}");
        // Masters count levels from 0.
        return Master<MapElementMaster>.Exists(building.Id + level - 1)
            ? building.Id + level - 1
            : throw new ContentException(place, "BAS05", $"{name} has no level {level}");
    }

    /// <summary>Creates the card of the units in a barrack or an ambush. The text contains its type and level: "9100101:5".</summary>
    private static Card CreateCard(string text, int cardId, SourcePlace place)
    {
        if (text.Split(':') is not [var type, var level] || !int.TryParse(type, out var typeId) || !int.TryParse(level, out var wantedLevel)
            || Master<CardType>.GetOrDefault(typeId) is not { } found)
            throw new ContentException(place, "BAS08", $"{text} must be the id of an existing card and its level, such as 9100101:5");
        var card = new Card(-1, found, 0, 0, [], cardId);
        card.AddExp(card.GetNeedExpByLevel(wantedLevel), ResourceChangeReason.UNKNOWN);
        return card;
    }

    private static void PlaceBuildings(string[] drawing, Field field, Dictionary<char, (int Id, string? Garrison)> buildings, Func<int, int, SourcePlace> getSourcePlace)
    {
        var (rows, left, top) = CenterRows(drawing);
        for (var row = 0; row < rows.Length; row++)
        {
            for (var column = 0; column < rows[row].Length; column++)
            {
                var letter = rows[row][column];
                var cell = field.Map.GetPosFromXY(2 * (left + column), 2 * (top + row));
                // The letter of a building can be repeated in all cells that the building covers.
                if (letter is FreeCell or ' ' || field.GetMapElement(cell) is { } existing && existing.GetId() == buildings.GetValueOrDefault(letter).Id)
                    continue;
                if (!buildings.TryGetValue(letter, out var buildingKind))
                    throw new ContentException(getSourcePlace(row, column), "BAS06", $"The letter {letter} isn't defined. Add a line such as \"c Cannon 2\" above the map.");
                var building = MapElement.InstantiateFromMaster(field, buildingKind.Id, cell, findEmpty: true, nullIfNoSpace: true);
                // If there is no room at the cell, the building was put elsewhere, or is null because the field is full.
                if (building?.MapPosition != cell)
                    throw new ContentException(getSourcePlace(row, column), "BAS07", $"The building {letter} has no room here");
                building.SetSequenceId(field);
                // The file defines the loot of the town, so its buildings must not produce any more.
                (building as ResourceProduceBuilding)?.StopProduce();
                if (buildingKind.Garrison is { } garrison && building is IBarrack barrack)
                    barrack.Card = CreateCard(garrison, building.ObjectId, getSourcePlace(row, column));
            }
        }
        // Railguns must point away from the castle. Railguns above it on the map were created before it, so their direction is set again here.
        foreach (var weapon in field.MapElements.OfType<Railgun>())
            weapon.TurnFromCastle();
        if (ExposedTrapFinder.Find(field) is { } trap && field.Map.GetXY(trap.MapPosition) is var corner)
            throw new ContentException(getSourcePlace(corner.t2 / 2 - top, corner.t1 / 2 - left), "BAS10",
                "Players would see this trap, because the ground of the town has a gap here. Place a building next to it.");
    }

    /// <summary>
    /// A clock that always shows the same time. Towns contain the time of their creation, and every build of the content must give the same result.
    /// </summary>
    private sealed class StoppedClock : TimeService.IClock
    {
        public DateTime UtcNow { get; } = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    }
}
