using Tovari.Engine;

namespace Tovari.Content;

/// <summary>What a `.sound` file may tell.</summary>
public interface ISoundRecipe
{
    /// <summary>That of the loudest moment, up to 1.</summary>
    float Volume { get; }

    /// <summary>What is wrong with it; null for nothing.</summary>
    string? FindMistake();

    /// <summary>The sound, and other takes of it that are heard in turn. All are equally long.</summary>
    IReadOnlyList<Recording> Play();
}

/// <summary>A short sound, told as the tones that it is made of.</summary>
[TemplateRecord]
public sealed class SoundRecipe : ISoundRecipe
{
    /// <summary>Seconds; a slip in a number must not fill the disk.</summary>
    private const float Longest = 60;

    private const int MostTakes = 8;

    /// <summary>How much louder a blow may be than the tenth of a second around it.</summary>
    private const float Punch = 4.5f;

    public float Volume { get; set; } = 0.5f;

    /// <summary>Another recipe beside this one, whose tones it takes over.</summary>
    public string Like { get; set; } = "";

    /// <summary>How much faster and higher all of it is played.</summary>
    public float Pace { get; set; } = 1;

    /// <summary>Seconds after which it begins anew without a gap; 0 for what is heard once.</summary>
    public float Round { get; set; }

    /// <summary>What sounds often needs several takes, or it wears the ear out.</summary>
    public int Takes { get; set; } = 1;

    /// <summary>How much of a room is heard with it.</summary>
    public float Room { get; set; }

    /// <summary>Seconds that the room sounds on.</summary>
    public float Hall { get; set; } = 0.8f;

    /// <summary>Two channels, twice as large: for great moments.</summary>
    public bool Wide { get; set; }

    public List<SoundTone> Tones { get; set; } = [];

    /// <summary>All but its volume and pace.</summary>
    internal void TakeFrom(SoundRecipe other)
        => (Tones, Takes, Room, Hall, Wide, Round) = (other.Tones, other.Takes, other.Room, other.Hall, other.Wide, other.Round);

    public string? FindMistake()
    {
        if (Tones.Count == 0)
            return "A sound needs tones";
        if (Takes is < 1 or > MostTakes)
            return $"Takes go from 1 to {MostTakes}";
        if (Pace is not (>= 0.25f and <= 4) || Round is not (>= 0 and <= Longest))
            return $"The pace goes from 0.25 to 4, and a round takes up to {Longest} seconds";
        return Tones.Select(static tone => tone.FindMistake(Longest)).FirstOrDefault(static mistake => mistake != null);
    }

    public IReadOnlyList<Recording> Play()
    {
        var takes = Enumerable.Range(1, Takes).Select(take => new Random(take)).Select(chance => Tones.SelectMany(tone => tone.Play(chance)).ToList()).ToList();
        var end = takes.Max(static tones => tones.Max(static tone => tone.Start + (float)tone.Sound.Length / Recording.Rate));
        if (Round > 0 || Room == 0)
            return takes.ConvertAll(tones => Mix(tones, Round > 0 ? Round : end));
        var mixed = takes.ConvertAll(tones => Mix(tones, end + Hall));
        var heard = mixed.Max(static take => take.FindEnd());
        return mixed.ConvertAll(take => take.CutOff(heard));
    }

    private Recording Mix(List<(float[] Sound, float Start, float Place)> tones, float length)
    {
        var near = new Recording(length, Round > 0, Wide ? 2 : 1);
        foreach (var (sound, start, place) in tones)
            near.Add(sound, start, 1, place);
        if (Room > 0)
            near.Add(Content.Room.Answer(near.Copy(), Hall), Room);
        near.Soften(Punch);
        return Pace == 1 ? near : near.Faster(Pace);
    }
}
