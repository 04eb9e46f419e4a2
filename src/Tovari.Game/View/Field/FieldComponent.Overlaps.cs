namespace Tovari;

/// <summary>
/// Maps each cell to the building pictures that cover it. Several cells can share a list of one picture, so nothing may be added to such a list.
/// </summary>
public partial class FieldComponent
{
    /// <summary>Initial capacity of the lists for cells that several pictures cover. Not a limit.</summary>
    public const int MAX_EXPECTED_OVERLAP = 8;

    public List<BaseBuildingSpriteComponent>?[] PotentialOverlapMap { get; } = new List<BaseBuildingSpriteComponent>?[Field.FIELD_AREA];

    public List<BaseBuildingSpriteComponent>?[] GetPotentialOverlapMap() => PotentialOverlapMap;

    public void RegisterHitboxes(BaseBuildingSpriteComponent spriteComp, int basePos)
    {
        List<BaseBuildingSpriteComponent>? sharedList = null;
        foreach (var cell in GetCoveredCells(spriteComp, basePos))
        {
            ref var list = ref PotentialOverlapMap[cell];
            // Buildings that are added after loading are registered twice, by Initialize and by Move.
            if (list != null && list.Contains(spriteComp))
                continue;
            if (list == null)
                list = sharedList ??= new(1) { spriteComp };
            else if (list.Count == 1)
                list = new(MAX_EXPECTED_OVERLAP) { list[0], spriteComp };
            else
                list.Add(spriteComp);
        }
    }

    public void UnregisterHitboxes(BaseBuildingSpriteComponent spriteComp, int basePos)
    {
        foreach (var cell in GetCoveredCells(spriteComp, basePos))
        {
            ref var list = ref PotentialOverlapMap[cell];
            if (list == null || !list.Contains(spriteComp))
                continue;
            // Clears only the reference to the list, because other cells that this loop hasn't checked yet may use the same list.
            if (list.Count < 2)
            {
                list = null;
                continue;
            }
            list[list.IndexOf(spriteComp)] = list[^1];
            list.RemoveAt(list.Count - 1);
        }
    }

    /// <summary>
    /// Returns the nearest free place that isn't completely hidden by building pictures, or <paramref name="from"/> if there is none.
    /// </summary>
    private int FindVisiblePlace(MapElement element, int from)
    {
        var cell = Field.FindEmptySpace(element.Width, element.Height, from, (w, h, x, y) => Field.CheckEmptySpace(w, h, x, y) && IsPartlyVisible(w, h, x, y));
        return cell < 0 ? from : cell;
    }

    private bool IsPartlyVisible(int w, int h, int x, int y)
    {
        for (var row = y; row < y + h; row++)
        {
            for (var column = x; column < x + w; column++)
            {
                if (PotentialOverlapMap[Field.Map.GetPosFromXY(column, row)] == null)
                    return true;
            }
        }
        return false;
    }

    private static IEnumerable<int> GetCoveredCells(BaseBuildingSpriteComponent spriteComp, int basePos)
    {
        if (spriteComp.HitboxData is not { Data: { } offsets } hitbox)
            yield break;
        // Omits the cells beyond the last column: their offsets would lead to the next row.
        var count = hitbox.GetLengthAtX(basePos % Field.EXPECTED_WIDTH);
        for (var i = 0; i < count; i++)
        {
            if (basePos + offsets[i] is >= 0 and < Field.FIELD_AREA and var cell)
                yield return cell;
        }
    }
}
