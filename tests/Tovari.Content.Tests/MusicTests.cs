/*
 * Checks music recipes from their notes to the encoded file: pitch of the instruments, repeatable
 * output, expansion of phrases and messages about mistakes. The tests share no state; each creates
 * its own recipe or phrases.
 */
namespace Tovari.Content;

public class MusicTests
{
    [Theory]
    [InlineData(Timbre.Sine, "A4", 440)]
    [InlineData(Timbre.Sine, "C#5", 554)]
    [InlineData(Timbre.Pluck, "E6", 1319)]
    [InlineData(Timbre.Bass, "A2", 110)]
    [InlineData(Timbre.Flute, "D4", 294)]
    [InlineData(Timbre.Strings, "C4", 262)]
    [InlineData(Timbre.Chime, "D6", 1175)]
    public void Instruments_are_in_tune(Timbre instrument, string note, int pitch)
    {
        // The single note lasts one second at this tempo, as the length check below confirms. Over
        // one second, frequencies 1 Hz apart can be told apart.
        var recipe = new MusicRecipe { Tempo = 30, Parts = [new MusicPart { Instrument = instrument, Notes = note, Decay = 0 }] };
        Assert.Null(recipe.FindMistake());
        var samples = recipe.Render().Single().Channels[0];
        Assert.Equal(Recording.Rate, samples.Length);

        // Correlates the samples with a cosine and a sine. Combining both makes the result
        // independent of the note's phase.
        double GetStrength(double frequency)
        {
            var (x, y) = (0.0, 0.0);
            for (var i = 0; i < samples.Length; i++)
            {
                var (sin, cos) = Math.SinCos(Math.Tau * frequency * i / Recording.Rate);
                (x, y) = (x + samples[i] * cos, y + samples[i] * sin);
            }
            return Math.Sqrt(x * x + y * y);
        }

        // Tries whole frequencies up to 40 Hz around the pitch, for example 400 to 480 for A4. The
        // range leaves out the octaves, so a strong overtone can't win.
        var strongest = Enumerable.Range(pitch - 40, 81).MaxBy(frequency => GetStrength(frequency));
        Assert.InRange(strongest, pitch - 3, pitch + 3);
    }

    [Fact]
    public void The_same_recipe_gives_the_same_file()
    {
        // The two calls share no objects, so random values in the drum or the reverb would show as
        // different bytes.
        Assert.Equal(Build(), Build());

        static byte[] Build()
        {
            MusicPart[] parts = [new() { Instrument = Timbre.Flute, Notes = "A4-C5." }, new() { Instrument = Timbre.Strings, Notes = "E4+A4---" }, new() { Instrument = Timbre.SmallDrum, Notes = "x~x." }];
            return VorbisFile.Encode(new MusicRecipe { Reverb = 0.5f, Parts = [.. parts] }.Render(), isMusic: true);
        }
    }

    [Fact]
    public void Phrases_expand_to_their_notes_and_can_be_transposed()
    {
        // The second phrase uses the first, so this covers nesting too. Transposition counts steps
        // of the scale, not semitones: -7 turns E4 into E3, and 1 turns C5 into D5.
        MusicPhrase[] phrases = [new() { Name = "tune", Notes = "E4-C5." }, new() { Name = "twice", Notes = "(tune) (tune,-7)" }];
        var (written, played) = (MusicNotes.Read("E4- C5. | E3- C4. | F4- D5.", phrases), MusicNotes.Read("(twice) (tune,1)", phrases));
        // Each of the three tunes has four steps: E4, its extension, C5 and the dot. Bar lines
        // don't count.
        Assert.Equal((null, 12), (played.FirstInvalidWord, played.StepCount));
        Assert.Equal(written.Notes.Select(Describe), played.Notes.Select(Describe));

        static (int, int, float) Describe(MusicNote note) => (note.Step, note.Duration, note.Pitches.Single());
    }

    /// <summary>
    /// A phrase that isn't defined is reported like a wrong note, and a bar line alone doesn't
    /// count as notes.
    /// </summary>
    [Theory]
    [InlineData("C4 H4", "H4 isn't a note")]
    [InlineData("C4+E", "C4+E isn't a note")]
    [InlineData("(tune)", "(tune) isn't a note")]
    [InlineData("|", "A part needs notes")]
    public void Invalid_or_missing_notes_are_reported(string notes, string mistake) =>
        Assert.StartsWith(mistake, new MusicRecipe { Parts = [new MusicPart { Notes = notes }] }.FindMistake());
}
