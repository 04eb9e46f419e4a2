/*
 * Renders one second of stereo sound from 32 looping noise sources into a buffer, and reports the
 * best time.
 */
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>Measures mixing 32 sources, as a share of one processor core.</summary>
public class MixerBench : IBench
{
    public void Run(TextWriter output)
    {
        using var world = new World();
        var sound = world.Module<Sound>();
        sound.HasDevice = true;
        var noise = new Random(1);
        for (var i = 0; i < 32; i++)
        {
            var source = new SceneObject("source").AddComponent<AudioSource>();
            // One second in two channels. Samples stay below 1/64, so 32 add up to less than 0.5
            // at full volume.
            source.Clip = new AudioClip("noise", Enumerable.Range(0, 88200).Select(_ => (float)noise.NextDouble() / 64).ToArray(), 2, 44100);
            source.Loop = true;
            source.Play();
        }
        var second = new float[AudioMixer.SampleRate * 2];
        var milliseconds = BenchTimer.MeasureBestMilliseconds(() => sound.Mixer.Render(second));
        // 25 ms per 1,000 ms is 2.5 %, hence the division by 10.
        output.WriteLine($"32 sources: {milliseconds:F2} ms per second of sound, {milliseconds / 10:F2} % of one core");
    }
}
