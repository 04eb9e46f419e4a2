namespace Tovari.Engine;

/// <summary>
/// All active drawables in the order of their creation, some with cached geometry. Cameras read all entries whenever they draw. That is fast because
/// the entries are next to each other in memory, and drawables with cached geometry aren't called.
/// </summary>
internal sealed class DrawableTable
{
    private readonly List<IDrawable> drawables = [];
    private Entry[] entries = new Entry[64];
    private Entry[] spareEntries = new Entry[64];
    private int count;
    private bool areEntriesOutdated;

    internal struct Entry
    {
        public IDrawable Drawable;
        public long Id;

        /// <summary>The cached geometry. If its <see cref="CachedDrawable.Quads"/> are null, the drawable must be called.</summary>
        public CachedDrawable Cache;
    }

    public void Add(IDrawable drawable)
    {
        var index = Find(drawable);
        if (index >= 0)
            return;
        drawables.Insert(~index, drawable);
        areEntriesOutdated = true;
    }

    public void Remove(IDrawable drawable)
    {
        var index = Find(drawable);
        if (index < 0)
            return;
        drawables.RemoveAt(index);
        areEntriesOutdated = true;
    }

    /// <summary>
    /// Returns the drawables to draw now. If drawables are added or removed while these are drawn, that takes effect in the next call.
    /// </summary>
    public Span<Entry> Read()
    {
        if (areEntriesOutdated)
            UpdateEntries();
        return entries.AsSpan(0, count);
    }

    public void SetCache(int index, in CachedDrawable cachedDrawable) => entries[index].Cache = cachedDrawable;

    /// <summary>Discards the cached geometry of a drawable, so that cameras call it again.</summary>
    /// <param name="index">Last known index of the drawable. Updated if it has changed.</param>
    public void ClearCache(IDrawable drawable, ref int index)
    {
        if ((uint)index >= (uint)count || entries[index].Drawable != drawable)
            index = FindEntry(drawable.InstanceId);
        if (index >= 0)
            entries[index].Cache.Quads = null;
    }

    /// <summary>Updates the entries from the list of drawables, and keeps the cached geometry. Both lists are in the order of creation.</summary>
    private void UpdateEntries()
    {
        areEntriesOutdated = false;
        if (spareEntries.Length < drawables.Count)
            spareEntries = new Entry[drawables.Count * 2];
        var old = 0;
        for (var i = 0; i < drawables.Count; i++)
        {
            var drawable = drawables[i];
            if (old == count || entries[old].Drawable != drawable)
            {
                var id = drawable.InstanceId;
                while (old < count && entries[old].Id < id)
                    old++;
                if (old == count || entries[old].Id != id)
                {
                    spareEntries[i] = new Entry { Drawable = drawable, Id = id };
                    continue;
                }
            }
            spareEntries[i] = entries[old++];
        }
        // Releases the references to removed drawables.
        Array.Clear(entries, 0, count);
        (entries, spareEntries, count) = (spareEntries, entries, drawables.Count);
    }

    /// <summary>Returns the drawable's index, or the complement of the index at which to insert it.</summary>
    private int Find(IDrawable drawable)
    {
        var id = drawable.InstanceId;
        var (low, high) = (0, drawables.Count - 1);
        // New drawables usually belong at the end.
        if (high >= 0 && drawables[high].InstanceId < id)
            return ~drawables.Count;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var other = drawables[middle].InstanceId;
            if (other == id)
                return middle;
            if (other < id)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return ~low;
    }

    private int FindEntry(long id)
    {
        var (low, high) = (0, count - 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            if (entries[middle].Id == id)
                return middle;
            if (entries[middle].Id < id)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return -1;
    }
}
