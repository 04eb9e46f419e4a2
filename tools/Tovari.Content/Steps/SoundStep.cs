/*
 * Binds a recipe from XML to its class, checks it and renders it to the bytes of a .wav file.
 */
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>A recipe of tones or notes becomes a sound file.</summary>
public sealed class SoundStep : IContentStep
{
    public IEnumerable<ContentJob> Plan(ContentTree tree) => tree.Take(".sound").Select(f => new ContentJob(f.Stem + ".wav", f, () => Build(f)));

    private static byte[] Build(ContentFile file)
    {
        // Must come before Bind, which needs to know the recipe classes by their element names.
        TemplateTypes.Register(typeof(SoundRecipe).Assembly);
        var source = file.ReadXml();
        if (RecordBinder.Bind(source).Make([]) is not ISoundRecipe recipe)
            throw new ContentException(source.Place, "SND01", "A <SoundRecipe> or <MusicRecipe> is expected");
        if (recipe.FindMistake() is { } mistake)
            throw new ContentException(source.Place, "SND02", mistake);
        // Both limits are valid: 0 and 1 pass, 1.5 is reported at the volume's own place.
        if (recipe.Volume is not (>= 0 and <= 1))
            throw new ContentException(source.Find("volume")!.Place, "SND03", "The volume goes from 0 to 1");
        return recipe.ToWave();
    }
}
