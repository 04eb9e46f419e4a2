namespace Tovari.Engine;

/// <summary>A clip that plays on one object, with its current position.</summary>
internal sealed class ClipPlayback
{
    private readonly BoundTrack[] tracks;
    private int nextCallIndex;

    /// <summary>Number of passes of the loop before the one whose method calls are being made.</summary>
    private int completedLoopCount;

    private bool hasShownEnd;

    public ClipPlayback(AnimationClip clip, SceneObject root)
    {
        Clip = clip;
        Loop = clip.Loop;
        var bound = new List<BoundTrack>(clip.Tracks.Count);
        var binder = new ValueBinder();
        foreach (var track in clip.Tracks)
        {
            if (Bind(track, root, binder) is { } found)
                bound.Add(found);
        }
        foreach (var mistake in binder.Mistakes)
            DebugLog.LogEngineWarning(mistake.ToString());
        tracks = [.. bound];
    }

    private struct BoundTrack
    {
        public EngineObject Owner;
        public TrackValues Values;

        /// <summary>Index of the key that <see cref="StepValues"/> has already written; -1 before the first key and after a jump.</summary>
        public int WrittenKeyIndex;
    }

    public AnimationClip Clip { get; }

    public bool Loop { get; set; }

    /// <summary>Position in seconds. Not limited to the length of the clip, even in a loop.</summary>
    public double Time { get; private set; }

    /// <summary>Whether the position is at or after the end of the clip's first pass.</summary>
    public bool IsAtEnd => Time >= Clip.Length;

    private double NextCallTime => (double)completedLoopCount * Clip.Length + Clip.Calls[nextCallIndex].Time;

    /// <summary>Jumps to a time in seconds. Method calls before it are skipped.</summary>
    public void Seek(double time)
    {
        Time = time;
        hasShownEnd = false;
        completedLoopCount = Loop ? (int)(time / Clip.Length) : 0;
        for (nextCallIndex = 0; nextCallIndex < Clip.Calls.Count && NextCallTime < time; nextCallIndex++)
        {
        }
        for (var i = 0; i < tracks.Length; i++)
            tracks[i].WrittenKeyIndex = -1;
    }

    public void Advance(double seconds) => Time += seconds;

    /// <summary>
    /// Writes the current values to the fields. Without a loop, stops writing once the end values are written, so that other code can change the
    /// fields.
    /// </summary>
    public void Show() => Guard.Run(this, static r => r.Write());

    private void Write()
    {
        var ended = !Loop && IsAtEnd;
        if (hasShownEnd && ended)
            return;
        hasShownEnd = ended;
        var time = (float)(Loop ? Time % Clip.Length : Math.Clamp(Time, 0, Clip.Length));
        for (var i = 0; i < tracks.Length; i++)
        {
            if (tracks[i].Owner.Exists())
                tracks[i].Values.Write(tracks[i].Owner, time, ref tracks[i].WrittenKeyIndex);
        }
    }

    /// <summary>Returns the next method call that is due, or null. In a loop, each call is due once per pass.</summary>
    public ClipCall? DequeueDueCall()
    {
        if (Clip.Calls.Count == 0)
            return null;
        if (nextCallIndex == Clip.Calls.Count)
        {
            if (!Loop)
                return null;
            nextCallIndex = 0;
            completedLoopCount++;
        }
        return NextCallTime <= Time ? Clip.Calls[nextCallIndex++] : null;
    }

    private static BoundTrack? Bind(ClipTrack track, SceneObject root, ValueBinder binder)
    {
        var target = root;
        foreach (var name in track.Target.Split('/', StringSplitOptions.RemoveEmptyEntries))
            target = target?.FindInChildren(name, includeInactive: true);
        if (target == null)
        {
            binder.ReportMistake(track.Place, "ANM10", $"There is no object {track.Target} below {root.Name}");
            return null;
        }
        var components = target.Components;
        if (track.Read([.. components.Select(c => c.GetType())], binder, out var component) is not { } values)
            return null;
        return new BoundTrack { Owner = component < 0 ? target : components[component], Values = values, WrittenKeyIndex = -1 };
    }
}
