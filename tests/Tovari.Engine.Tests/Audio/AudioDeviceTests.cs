using System.Diagnostics;
using SDL;

namespace Tovari.Engine.Tests;

/// <summary>These tests are in one class, so that they don't run in parallel: the process has only one audio device.</summary>
public sealed class AudioDeviceTests : IDisposable
{
    private readonly World world = new();
    private readonly Sound sound;

    public AudioDeviceTests() => sound = world.Module<Sound>();

    public void Dispose()
    {
        AudioDevice.Close();
        world.Dispose();
    }

    [Fact]
    public void An_audio_device_plays_sound_until_it_is_closed()
    {
        AudioDevice.Open(sound, static () => new Output(isLasting: true));
        Polling.WaitUntil(() => sound.Mixer.Now > 0.1, "The device requested no sound");

        AudioDevice.Close();
        var timeAtClose = sound.Mixer.Now;
        Thread.Sleep(100);
        Assert.Equal(timeAtClose, sound.Mixer.Now);
        Assert.False(sound.HasDevice);
    }

    [Fact]
    public void A_lost_audio_device_is_closed_and_replaced()
    {
        var found = new List<Output?>();
        AudioDevice.Open(sound, () =>
        {
            found.Add(found.Count == 1 ? null : new Output(isLasting: found.Count == 2));
            return found[^1];
        });
        Polling.WaitUntil(() => found.Count == 3 && sound.HasDevice, "No other device was opened");
        Assert.True(found[0]!.IsClosed);
    }

    [Fact]
    public void Close_returns_even_if_the_audio_server_never_answers()
    {
        using var answer = new ManualResetEventSlim();
        AudioDevice.Open(sound, () =>
        {
            answer.Wait();
            return new Output(isLasting: true);
        });
        var closing = Task.Run(AudioDevice.Close);
        var isClosed = Polling.TryWaitUntil(() => closing.IsCompleted);

        // The device now opens although Close was called, and must not play anything. Set is called before the assertions, because
        // otherwise a failed assertion would leave the device's thread waiting forever.
        answer.Set();
        Assert.True(isClosed, "Close didn't return");
        Thread.Sleep(100);
        Assert.Equal(0, sound.Mixer.Now);
    }

    [Fact]
    public void A_device_that_accepts_sound_immediately_does_not_speed_up_playback()
    {
        AudioDevice.Open(sound, static () => new Output(isLasting: true, pause: 0));
        Assert.False(SpinWait.SpinUntil(() => sound.Mixer.Now > 10, TimeSpan.FromMilliseconds(500)));
    }

    /// <summary>Only Windows and macOS use SdlOutput, but the dummy driver works on every system.</summary>
    [Fact]
    public void SdlOutput_accepts_sound_no_faster_than_it_plays()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        using var output = SdlOutput.Open()!;
        var piece = new float[2 * AudioMixer.SampleRate / 100];
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < 50; i++)
            Assert.True(output.Play(piece));
        Assert.True(Stopwatch.GetElapsedTime(began).TotalSeconds > 0.3);
    }

    /// <param name="isLasting">False for a device that is lost as soon as it plays.</param>
    /// <param name="pause">Duration of each call of <see cref="Play"/>, in milliseconds.</param>
    private sealed class Output(bool isLasting, int pause = 5) : ISoundOutput
    {
        public bool IsClosed { get; private set; }

        public bool Play(ReadOnlySpan<float> stereo)
        {
            Thread.Sleep(pause);
            return isLasting;
        }

        public void Dispose() => IsClosed = true;
    }
}
