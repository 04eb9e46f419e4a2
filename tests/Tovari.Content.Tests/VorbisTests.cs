/*
 * Encodes a generated sound, plays it through the engine's mixer and compares the result with the
 * samples it was made from.
 */
using Tovari.Engine;

namespace Tovari.Content;

public class VorbisTests
{
    /// <summary>Guards against quality settings at which the encoder writes only noise.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(2, true)]
    public void Sound_encoded_as_Vorbis_stays_close_to_the_original(int channels, bool isMusic)
    {
        var original = new Recording(0.5f, isLoop: isMusic, channels);
        for (var i = 0; i < original.FrameCount; i++)
        {
            // Each channel has its own tone, 440 or 660 Hz, so swapped channels would count as
            // noise. Short bursts at every 6000th frame add sudden changes. The sum stays below
            // 0.7, so nothing is clipped.
            for (var channel = 0; channel < channels; channel++)
                original.Channels[channel][i] = 0.4f * MathF.Sin(MathF.Tau * i * (440 + 220 * channel) / Recording.Rate) + (i % 6000 < 60 ? 0.3f * (i % 7 - 3) / 3 : 0);
        }
        using var world = new World();
        var clip = AudioClip.Load("played", VorbisFile.Encode([original], isMusic));
        // Loading continues after Load returns, so playing must wait.
        Polling.WaitUntil(() => clip.IsLoaded, "The sound wasn't loaded in time");
        Assert.Equal(0.5, clip.Length);
        new SceneObject("Source").AddComponent<AudioSource>().PlayOneShot(clip);
        // The mixer writes left and right samples in turn, even for a mono sound.
        var decoded = new float[2 * original.FrameCount];
        world.Module<Sound>().Mixer.Render(decoded);
        var (sound, noise) = (0.0, 0.0);
        for (var i = 0; i < decoded.Length; i++)
        {
            // For mono, the second remainder maps both sides to channel 0. Sample 5 is the right
            // side of frame 2.
            var sample = original.Channels[i % 2 % channels][i / 2];
            (sound, noise) = (sound + sample * sample, noise + Math.Pow(decoded[i] - sample, 2));
        }
        // A twentieth of the power means that the noise must be at least 13 dB below the sound.
        Assert.True(noise < sound / 20, $"The noise is only {10 * Math.Log10(sound / noise):F0} dB below the sound");
    }
}
