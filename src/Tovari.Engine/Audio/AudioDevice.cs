using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>
/// Plays the output of a mixer on the player's sound device. Runs on a separate thread, because a sound server may answer late, die and come back.
/// Only that thread calls the system's sound libraries.
/// </summary>
public static class AudioDevice
{
    /// <summary>
    /// Buffered sound, in milliseconds. Less would cause gaps while all cores are busy, for example when a town loads; more would delay the sounds.
    /// </summary>
    internal const uint BufferMilliseconds = 64;

    /// <summary>Overall volume. Don't change it: the game would become louder or quieter for all players.</summary>
    private const float Gain = 0.6875f;

    /// <summary>More sound, in seconds, than any device can buffer.</summary>
    private const int MaxBufferedSeconds = 3;

    private static readonly TimeSpan RetryInterval = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan JoinTimeout = TimeSpan.FromSeconds(1);
    private static Thread? thread;

    /// <summary>Set to end the thread. Each thread has its own signal, so that a blocked thread still ends after the next Open.</summary>
    private static ManualResetEventSlim currentStopSignal = new();

    private static bool hasFoundSoundServer;

    /// <summary>Plays the sound on a background thread, as soon as there is a device. Stops the sound of the previous call.</summary>
    public static void Open(Sound sound) => Open(sound, FindOutput);

    /// <param name="findOutput">Opens an output; returns null if there is none. Called again some seconds after it has found none or its output has
    /// failed.</param>
    internal static void Open(Sound sound, Func<ISoundOutput?> findOutput)
    {
        Close();
        var stopSignal = currentStopSignal = new ManualResetEventSlim();
        thread = new Thread(() => RunThread(sound, findOutput, stopSignal)) { IsBackground = true, Name = "Sound" };
        thread.Start();
    }

    /// <summary>Stops playing. The mixer's sounds continue silently.</summary>
    public static void Close()
    {
        currentStopSignal.Set();
        // With a time limit, because a sound server that doesn't answer would keep the game from closing.
        thread?.Join(JoinTimeout);
    }

    private static void RunThread(Sound sound, Func<ISoundOutput?> findOutput, ManualResetEventSlim stopSignal)
    {
        try
        {
            do
            {
                using var output = findOutput();
                if (output == null)
                    continue;
                sound.HasDevice = true;
                Play(sound.Mixer, output, stopSignal);
                sound.HasDevice = false;
            }
            while (!stopSignal.Wait(RetryInterval));
        }
        catch (Exception error)
        {
            // An unhandled exception would end the program. The game can go on without sound.
            sound.HasDevice = false;
            DebugLog.LogException(error, "Sound");
        }
    }

    /// <summary>Returns when the device is gone or <paramref name="stopSignal"/> is set.</summary>
    private static void Play(AudioMixer mixer, ISoundOutput output, ManualResetEventSlim stopSignal)
    {
        const int frames = 512;
        Span<float> stereo = stackalloc float[2 * frames];
        var began = Stopwatch.GetTimestamp();
        for (var seconds = 0.0; !stopSignal.IsSet; seconds += (double)frames / AudioMixer.SampleRate)
        {
            mixer.Render(stereo);
            foreach (ref var sample in stereo)
                sample *= Gain;
            if (!output.Play(stereo))
                return;
            // ALSA's "null" device accepts all sound immediately: all sounds would end as soon as they begin, and this loop would use all of a core.
            // So this thread waits until Close is called, and the mixer advances in real time, as without a device.
            if (seconds > MaxBufferedSeconds && Stopwatch.GetElapsedTime(began).TotalSeconds < seconds / 2)
                stopSignal.Wait();
        }
    }

    private static ISoundOutput? FindOutput()
    {
        // On Linux, SDL isn't used for sound: with it, the game crashed when a device was removed.
        if (!OperatingSystem.IsLinux())
            return SdlOutput.Open();
        if (PulseAudioOutput.Open() is { } server)
        {
            hasFoundSoundServer = true;
            return server;
        }
        // If there was a sound server before, the game waits for its restart. The server couldn't use the sound card if the game had opened the card
        // directly.
        return hasFoundSoundServer ? null : AlsaOutput.Open();
    }
}
