using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A recipe of tones becomes a sound file.</summary>
public sealed class SoundStep : IContentStep
{
    /// <summary>Seconds; a slip in a number must not fill the disk.</summary>
    private const float Longest = 60;

    public IEnumerable<ContentJob> Plan(ContentTree tree) => tree.Take(".sound").Select(f => new ContentJob(f.Stem + ".wav", f, () => Build(f)));

    private static byte[] Build(ContentFile file)
    {
        TemplateTypes.Register(typeof(SoundRecipe).Assembly);
        var source = file.ReadXml();
        if (RecordBinder.Bind(source).Make([]) is not SoundRecipe { Tones.Count: > 0 } recipe)
            throw new ContentException(source.Place, "SND01", "A <SoundRecipe> with <tones> is expected");
        if (recipe.Tones.Exists(t => !(t is { Start: >= 0, Length: > 0, Attack: >= 0, Pitch: > 0, EndPitch: >= 0 } && t.Start + t.Length <= Longest)))
            throw new ContentException(source.Place, "SND02", $"Tones need a pitch and a length, and end within {Longest} seconds");
        if (recipe.Volume is not (>= 0 and <= 1))
            throw new ContentException(source.Find("volume")!.Place, "SND03", "The volume goes from 0 to 1");
        return recipe.ToWave();
    }
}
