namespace Tovari.Engine;

/// <summary>
/// All drawables in order of creation, each with what it shows while it rests. Thousands of them are read in every
/// frame, which costs little because everything needed lies side by side: no resting object is touched.
/// </summary>
internal sealed class DrawableTable
{
    private readonly List<IDrawable> members = [];
    private Entry[] entries = new Entry[64];
    private Entry[] spare = new Entry[64];
    private int count;
    private bool isOutdated;

    internal struct Entry
    {
        public IDrawable Drawable;
        public long Id;

        /// <summary>Without a shape the drawable must be asked for its looks.</summary>
        public RestingShape Shape;
    }

    public void Add(IDrawable drawable)
    {
        var index = Find(drawable);
        if (index >= 0)
            return;
        members.Insert(~index, drawable);
        isOutdated = true;
    }

    public void Remove(IDrawable drawable)
    {
        var index = Find(drawable);
        if (index < 0)
            return;
        members.RemoveAt(index);
        isOutdated = true;
    }

    /// <summary>Those that are drawn now. Who comes or goes while they are drawn counts in the next call.</summary>
    public Span<Entry> Read()
    {
        if (isOutdated)
            Renew();
        return entries.AsSpan(0, count);
    }

    public void Rest(int index, in RestingShape shape) => entries[index].Shape = shape;

    /// <summary>Has a resting drawable asked again.</summary>
    /// <param name="index">Where it last stood; searched for when others came or went since.</param>
    public void Wake(IDrawable drawable, ref int index)
    {
        if ((uint)index >= (uint)count || entries[index].Drawable != drawable)
            index = FindEntry(drawable.InstanceId);
        if (index >= 0)
            entries[index].Shape.Quads = null;
    }

    /// <summary>Goes through the old entries and the members side by side, since both stand in order of creation.</summary>
    private void Renew()
    {
        isOutdated = false;
        if (spare.Length < members.Count)
            spare = new Entry[members.Count * 2];
        var old = 0;
        for (var i = 0; i < members.Count; i++)
        {
            var drawable = members[i];
            if (old == count || entries[old].Drawable != drawable)
            {
                var id = drawable.InstanceId;
                while (old < count && entries[old].Id < id)
                    old++;
                if (old == count || entries[old].Id != id)
                {
                    spare[i] = new Entry { Drawable = drawable, Id = id };
                    continue;
                }
            }
            spare[i] = entries[old++];
        }
        // What has left must not be kept alive.
        Array.Clear(entries, 0, count);
        (entries, spare, count) = (spare, entries, members.Count);
    }

    /// <summary>The member's index, or the complement of the one it would get.</summary>
    private int Find(IDrawable drawable)
    {
        var id = drawable.InstanceId;
        var (low, high) = (0, members.Count - 1);
        // New ones mostly stand last.
        if (high >= 0 && members[high].InstanceId < id)
            return ~members.Count;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var other = members[middle].InstanceId;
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
