using Tovari.Engine;

namespace Tovari.Content;

public class MusicTests
{
    private const int Header = 44;

    [Theory]
    [InlineData(SoundWave.Sine, "A4", 440)]
    [InlineData(SoundWave.Sine, "C#5", 554)]
    [InlineData(SoundWave.Pluck, "E6", 1319)]
    public void Instruments_are_in_tune(SoundWave wave, string note, int pitch)
    {
        var recipe = new MusicRecipe { Tempo = 30, Parts = [new MusicPart { Wave = wave, Notes = note, Ring = 0 }] };
        Assert.Null(recipe.FindMistake());
        var file = recipe.ToWave();
        var samples = Enumerable.Range(0, (file.Length - Header) / 2).Select(i => (double)BitConverter.ToInt16(file, Header + 2 * i)).ToArray();
        var rate = BitConverter.ToInt32(file, 24);
        Assert.Equal(rate, samples.Length);

        double Strength(double frequency)
        {
            var (x, y) = (0.0, 0.0);
            for (var i = 0; i < samples.Length; i++)
            {
                var (sin, cos) = Math.SinCos(Math.Tau * frequency * i / rate);
                (x, y) = (x + samples[i] * cos, y + samples[i] * sin);
            }
            return Math.Sqrt(x * x + y * y);
        }

        var strongest = Enumerable.Range(pitch - 40, 81).MaxBy(frequency => Strength(frequency));
        Assert.InRange(strongest, pitch - 3, pitch + 3);
    }

    [Theory]
    [InlineData("C4 H4", "H4 is no note")]
    [InlineData("C4+E", "C4+E is no note")]
    [InlineData("|", "A part needs notes")]
    public void Wrong_notes_are_named(string notes, string mistake) =>
        Assert.StartsWith(mistake, new MusicRecipe { Parts = [new MusicPart { Notes = notes }] }.FindMistake());
}
