/*
 * Turns each ".sound" file into an ".ogg" file at the same path. CreateJobs only sets up the jobs;
 * when one runs, Build binds the XML to a recipe, borrows tones if needed, checks, renders,
 * normalizes and encodes it. Mistakes surface as a ContentException with their place in the
 * source.
 */
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Builds a sound file from each recipe of tones or notes.</summary>
public sealed class SoundStep : IContentStep
{
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
        => pool.TakeFiles(".sound").Select(file => new ContentJob([file.PathWithoutExtension + ".ogg"], [file], output => output.Add(file.PathWithoutExtension + ".ogg", Build(file, output))));

    private static byte[] Build(ContentFile file, ContentOutput output)
    {
        TemplateTypes.Register(typeof(SoundRecipe).Assembly);
        var source = file.ReadXml();
        var recipe = Read(source);
        if (recipe is SoundRecipe { BasedOn: not "" } sound)
        {
            // Only one level is followed: the model's own BasedOn isn't resolved, so a model
            // without tones leads to SND02 below.
            if (output.FindDependency($"{file.Folder}/{sound.BasedOn}.sound") is not { } other || Read(other.ReadXml()) is not SoundRecipe model)
                throw new ContentException(source.FindAttribute("basedOn")!.Place, "SND04", $"There is no SoundRecipe {sound.BasedOn} in the same folder");
            sound.CopyTonesFrom(model);
        }
        // Must come after the copying, since a sound with BasedOn may have no tones itself, and
        // before Render, which fails on empty lists.
        if (recipe.FindMistake() is { } mistake)
            throw new ContentException(source.Place, "SND02", mistake);
        // The pattern also rejects NaN. The default of 0.5 passes, so a bad value comes from the
        // attribute.
        if (recipe.Volume is not (>= 0 and <= 1))
            throw new ContentException(source.FindAttribute("volume")!.Place, "SND03", "The volume must be from 0 to 1");
        var variants = recipe.Render();
        foreach (var variant in variants)
            variant.Normalize(recipe.Volume);
        return VorbisFile.Encode(variants, recipe is MusicRecipe);
    }

    private static ISoundRecipe Read(SourceElement source)
        => RecordBinder.Bind(source).Make([]) as ISoundRecipe ?? throw new ContentException(source.Place, "SND01", "The file must contain a <SoundRecipe> or <MusicRecipe>");
}
