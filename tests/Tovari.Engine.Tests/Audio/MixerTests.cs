/*
 * Checks how sounds play by rendering the mixer's output into arrays and comparing single samples.
 * xUnit creates a new instance for each test case, so world, mixer and source are fresh each time
 * and are disposed afterwards. A test starts clips on the source and then calls Render, which also
 * moves the mixer's clock on; the tests about a lost or absent device call world.Step instead. The
 * clips are constants or ramps, so a sample's value tells the volume or the place in the clip.
 */
using System.Text;

namespace Tovari.Engine.Tests;

public sealed class MixerTests : IDisposable
{
    private const int Rate = AudioMixer.SampleRate;

    private readonly World world = new();
    private readonly AudioMixer mixer;
    private readonly AudioSource source;

    public MixerTests()
    {
        // With a device present, sounds advance as the tests call Render, in place of a device
        // that asks for samples. The test without a device turns this off again.
        world.Module<Sound>().HasDevice = true;
        mixer = world.Module<Sound>().Mixer;
        source = new SceneObject("source").AddComponent<AudioSource>();
    }

    public void Dispose() => world.Dispose();

    private static AudioClip CreateConstantClip(float value, int frames) => new("constant", Enumerable.Repeat(value, frames).ToArray(), 1, Rate);

    /// <summary>Renders the next frames and returns the left channel.</summary>
    private float[] Render(int frames)
    {
        // The mixer writes left and right samples in turn, so n frames need 2n floats, and the
        // even indexes are the left channel.
        var stereo = new float[frames * 2];
        mixer.Render(stereo);
        return stereo.Where((_, i) => i % 2 == 0).ToArray();
    }

    /// <summary>
    /// The two ramps join into one: the intro rises from 0 to 0.4995 in 1000 frames and the loop
    /// goes on from 0.5 to 0.7495 in 500. A gap or overlap of a single frame would therefore shift
    /// the values after the seam.
    /// </summary>
    [Fact]
    public void An_intro_passes_into_its_loop_without_a_gap()
    {
        var intro = source;
        intro.Clip = new AudioClip("intro", Enumerable.Range(0, 1000).Select(i => i / 2000f).ToArray(), 1, Rate);
        var loop = new SceneObject("loop").AddComponent<AudioSource>();
        loop.Clip = new AudioClip("loop", Enumerable.Range(0, 500).Select(i => 0.5f + i / 2000f).ToArray(), 1, Rate);
        loop.Loop = true;
        // Starting 300 frames ahead places the first sample inside a rendered block, not at its
        // beginning.
        var start = mixer.Now + 300.0 / Rate;
        intro.PlayScheduled(start);
        loop.PlayScheduled(start + intro.Clip.Length);
        // A source counts as playing as soon as it is scheduled, although it is still silent.
        Assert.True(loop.IsPlaying);

        var heard = Render(300 + 1000 + 500 + 100);
        Assert.All(heard[..300], s => Assert.Equal(0, s));
        for (var i = 0; i < 1500; i++)
            Assert.Equal(i / 2000f, heard[300 + i], 4);
        // Frame 1800 is 300 + 1000 + 500, where the loop starts again at its first sample.
        Assert.Equal(0.5f, heard[1800], 4);
        Assert.False(intro.IsPlaying);
        Assert.True(loop.IsPlaying);
    }

    [Fact]
    public void A_clip_scheduled_slightly_in_the_past_skips_the_missed_part()
    {
        source.Clip = new AudioClip("ramp", Enumerable.Range(0, 1000).Select(i => i / 2000f).ToArray(), 1, Rate);
        Render(500);
        var start = mixer.Now;
        Render(100);
        source.PlayScheduled(start);
        // The start lies 100 frames back, so the first sample heard is number 100 of the ramp: 100
        // / 2000 = 0.05.
        Assert.Equal(0.05f, Render(10)[0], 4);
        Render(Rate);
        source.PlayScheduled(start);
        // By now the start is more than a second ago and the clip has only 1000 frames, so nothing
        // of it is left to play.
        Assert.Equal(0, Render(10)[0], 4);
    }

    /// <summary>The mixer renders blocks of 256 frames. In the second case, the clip starts near the end of one.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(254)]
    public void Starting_a_clip_in_its_middle_makes_no_click(int wait)
    {
        Render(512);
        source.Clip = CreateConstantClip(0.5f, Rate);
        source.PlayScheduled(mixer.Now + (double)wait / Rate, from: 0.5);
        var heard = Render(1000);
        // The largest rise between neighbouring samples must stay within 0.01. The first sample is
        // appended because it is itself the rise from silence. A clip that began at its full 0.5
        // would fail, so the mixer has to fade it in.
        Assert.InRange(heard.Zip(heard.Skip(1), static (one, next) => next - one).Append(heard[0]).Max(), 0, 0.01f);
        Assert.Equal(0.5f, heard[^1], 4);
    }

    [Fact]
    public void One_shots_overlap_and_follow_the_volume_of_their_source()
    {
        source.PlayOneShot(CreateConstantClip(0.2f, Rate));
        source.PlayOneShot(CreateConstantClip(0.2f, Rate), 0.5f);
        // Each one-shot has its own volume, and the source's volume applies to their sum: 0.2 +
        // 0.2 × 0.5 = 0.3, then half of it after the change. Looking at the last of 600 frames
        // leaves the mixer time to fade to a new level.
        Assert.Equal(0.3f, Render(600)[^1], 4);
        source.Volume = 0.5f;
        Assert.Equal(0.15f, Render(600)[^1], 4);
        source.Stop();
        Assert.False(source.IsPlaying);
        Assert.Equal(0, Render(600)[^1]);
    }

    [Fact]
    public void Removing_the_clip_stops_it_but_not_the_one_shots()
    {
        (source.Clip, source.Loop) = (CreateConstantClip(0.4f, Rate), true);
        source.Play();
        source.PlayOneShot(CreateConstantClip(0.2f, Rate));
        Render(600);
        source.Clip = null;
        Render(600);
        // Only the one-shot's 0.2 remains of the earlier 0.6.
        Assert.Equal(0.2f, Render(600)[^1], 4);
        Render(Rate);
        // The source counts as playing until its last one-shot has ended, even without a clip.
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Snapshots_fade_the_groups_that_they_name()
    {
        var mix = AudioMix.Parse("""
            <mix>
              <group name="Master"><group name="Music"/><group name="Effects"/></group>
              <snapshot name="Battle"><volume group="Music" is="0.5"/></snapshot>
              <snapshot name="Silence"><volume group="Master" is="0"/></snapshot>
            </mix>
            """);
        mixer.Mix = mix;
        source.Group = mix.FindGroup("Music");
        source.Clip = CreateConstantClip(0.8f, Rate * 10);
        source.Play();
        mix.TransitionTo(mix.FindSnapshot("Battle")!, 1);
        // Halfway through the fade from 1 to 0.5 the group's volume is 0.75, and 0.8 × 0.75 = 0.6.
        // After the second Render the fade is over: 0.8 × 0.5 = 0.4.
        Assert.Equal(0.6f, Render(Rate / 2)[^1], 2);
        Assert.Equal(0.4f, Render(Rate)[^1], 3);
        mix.TransitionTo(mix.FindSnapshot("Silence")!, 0);
        // The snapshot names only Master, but Music lies inside it and is silenced too. A duration
        // of 0 still gets 600 frames before the check.
        Assert.Equal(0, Render(600)[^1], 3);
        Assert.Equal("Master/Music", source.Group!.Path);
    }

    [Fact]
    public void The_mix_can_be_replaced_while_sounds_play()
    {
        const string text = "<mix><group name=\"Master\"/><snapshot name=\"Half\"><volume group=\"Master\" is=\"0.5\"/></snapshot></mix>";
        var (old, next) = (AudioMix.Parse(text), AudioMix.Parse(text));
        mixer.Mix = old;
        source.Group = old.Groups[0];
        source.Clip = CreateConstantClip(0.8f, Rate);
        source.Play();
        old.TransitionTo(old.FindSnapshot("Half")!, 0);
        Render(600);
        mixer.Mix = next;
        // The source still refers to a group of the old mix, whose volume of 0.5 goes on applying:
        // 0.8 × 0.5 = 0.4. Only when the source gets the group of the new mix, where no snapshot
        // was chosen, does it return to 0.8.
        Assert.Equal(0.4f, Render(600)[^1], 3);
        source.Group = next.FindGroup("Master");
        Assert.Equal(0.8f, Render(600)[^1], 3);
        Assert.True(source.IsPlaying);
    }

    [Theory]
    [InlineData("<mix>\n<groups name=\"A\"/></mix>", "Expected <group>")]
    [InlineData("<mix><group name=\"A\"/>\n<snapshot name=\"S\"><volume group=\"B\" is=\"1\"/></snapshot></mix>", "no group B")]
    [InlineData("<mix><group name=\"A\"/><snapshot name=\"S\">\n<volume group=\"A\" is=\"-1\"/></snapshot></mix>", "must be a number")]
    public void Mistakes_in_a_mix_are_reported_with_their_line(string text, string reason)
    {
        var error = Assert.Throws<ContentException>(() => AudioMix.Parse(text, "Main.mixer"));
        Assert.StartsWith("Main.mixer(2,", error.Message);
        Assert.Contains(reason, error.Message);
    }

    [Fact]
    public void PlayScheduled_keeps_the_start_position_of_a_clip_that_is_still_loading()
    {
        // The file has 100 frames at 22050 Hz, about 4.5 ms. From 3 ms, one rendered millisecond
        // leads to 4 ms, and the second one passes the end, which stops the source and resets its
        // position to 0.
        source.Clip = AudioClip.Load("late", CreateWaveFile(1, 16, 1, 0.5f));
        source.PlayScheduled(0, from: 0.003);
        Assert.Equal(0.003, source.Position, 6);
        // The test renders nothing while it waits, so the start position must survive until the
        // samples are there.
        Polling.WaitUntil(() => source.Clip.IsLoaded, "The sound wasn't loaded");
        Render(Rate / 1000);
        Assert.Equal(0.004, source.Position, 4);
        Render(Rate / 1000);
        Assert.Equal((false, 0), (source.IsPlaying, source.Position));
    }

    [Theory]
    [InlineData(1.5f, 0.3f)]
    [InlineData(-1, 0)]
    [InlineData(float.NaN, 0)]
    public void Volume_is_stored_unchanged_and_invalid_values_are_silent(float volume, float heard)
    {
        source.Volume = volume;
        source.PlayOneShot(CreateConstantClip(0.2f, Rate));
        // The property returns what was set, even NaN, which Assert.Equal treats as equal to
        // itself. Invalid values have to be caught where the sound is mixed, and values above 1
        // amplify: 0.2 × 1.5 = 0.3.
        Assert.Equal(volume, source.Volume);
        Assert.Equal(heard, Render(600)[^1], 4);
    }

    [Fact]
    public void Sounds_end_after_their_device_is_lost()
    {
        source.Clip = CreateConstantClip(1, Rate);
        source.Play();
        // Half a second of the clip is left when rendering stops while HasDevice stays true. The
        // world's steps add up to 1.5 seconds and must end the sound by themselves, or it would
        // count as playing forever.
        Render(Rate / 2);
        for (var i = 0; i < 15; i++)
            world.Step(0.1f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Without_a_device_a_sound_ends_after_its_normal_duration()
    {
        world.Module<Sound>().HasDevice = false;
        // A time scale of 0 shows that the sound follows the unscaled step. The clip lasts 0.1
        // seconds, so it still plays after 0.05 and has ended after 0.11.
        Time.Scale = 0;
        source.Clip = CreateConstantClip(1, Rate / 10);
        source.Play();
        world.Step(0.05f);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.05, source.Position, 3);
        world.Step(0.06f);
        Assert.False(source.IsPlaying);
    }

    [Theory]
    [InlineData(1, 16, 2)]
    [InlineData(1, 24, 1)]
    [InlineData(3, 32, 1)]
    [InlineData(1, 8, 1)]
    public void WAV_files_of_all_common_formats_are_decoded(short format, short bits, short channels)
    {
        var data = AudioDecoder.Decode(CreateWaveFile(format, bits, channels, 0.5f));
        Assert.Equal((100, channels, 22050), (data.FrameCount, data.Channels, data.SampleRate));
        // Two decimals leave room for the coarse steps of 8-bit samples.
        Assert.All(data.Samples, s => Assert.Equal(0.5f, s / AudioData.FullScale, 2));
    }

    [Fact]
    public void Invalid_sound_files_play_as_silence()
    {
        var clip = AudioClip.Load("broken", Encoding.ASCII.GetBytes("no sound"));
        // Loading ends for unreadable data too, without an exception here; waiting makes sure that
        // the failed clip is played and not one that is still loading.
        Polling.WaitUntil(() => clip.IsLoaded, "The file wasn't loaded");
        source.PlayOneShot(clip);
        Assert.Equal(0, Render(10)[^1]);
        Assert.False(source.IsPlaying);
    }

    /// <param name="format">1 for integer samples, 3 for floating-point samples.</param>
    private static byte[] CreateWaveFile(short format, short bits, short channels, float value)
    {
        // Writes a minimal file of 100 frames at 22050 Hz: a header of 44 bytes, then the samples.
        // The u8 literals are written as plain bytes, without the length that BinaryWriter puts
        // before a string.
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var bytes = 100 * channels * bits / 8;
        writer.Write("RIFF"u8);
        // The RIFF size leaves out the first 8 bytes of the file: 44 - 8 = 36, plus the samples.
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write(format);
        writer.Write(channels);
        writer.Write(22050);
        writer.Write(22050 * channels * bits / 8);
        writer.Write((short)(channels * bits / 8));
        writer.Write(bits);
        writer.Write("data"u8);
        writer.Write(bytes);
        for (var i = 0; i < 100 * channels; i++)
        {
            if (format == 3)
                writer.Write(value);
            else if (bits == 8)
                writer.Write((byte)(128 + value * 128));
            else
                writer.Write(BitConverter.GetBytes((int)(value * int.MaxValue)).AsSpan(4 - bits / 8));
        }
        return stream.ToArray();
    }
}
