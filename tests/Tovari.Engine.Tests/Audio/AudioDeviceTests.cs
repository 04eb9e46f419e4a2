using SDL;

namespace Tovari.Engine.Tests;

/// <summary>Never beside those that wait for a window's events: while a device opens, none come.</summary>
[Trait("Needs", "Window")]
[Collection("Window")]
public class AudioDeviceTests
{
    [Fact]
    public void A_device_asks_for_sound_until_it_is_closed()
    {
        // Takes samples at their time, and nobody hears them.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        using var world = new World();
        var sound = world.Module<Sound>();

        AudioDevice.Open(sound);
        Assert.True(SpinWait.SpinUntil(() => sound.Mixer.Now > 0.1, TimeSpan.FromSeconds(20)));

        AudioDevice.Close();
        var heard = sound.Mixer.Now;
        Thread.Sleep(100);
        Assert.Equal(heard, sound.Mixer.Now);
        Assert.False(sound.HasDevice);
    }

    [WindowFact]
    public void A_device_may_be_lost_while_the_window_is_busy()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "disk");
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DISK_OUTPUT_FILE, "/dev/full");
        using var world = new World();
        using var window = new GameWindow(world, "Sound", 64, 64);
        var sound = world.Module<Sound>();

        AudioDevice.Open(sound);
        Assert.True(SpinWait.SpinUntil(() => sound.HasDevice, TimeSpan.FromSeconds(20)));
        Assert.True(SpinWait.SpinUntil(() => !sound.HasDevice, TimeSpan.FromSeconds(20)));
        Thread.Sleep(100);
        window.Step();

        AudioDevice.Close();
    }
}
