using System.Diagnostics;

namespace Tovari.Engine;

/// <summary>
/// Brings what a mixer makes to the player's ears. There is one for the whole program, kept by a thread of its own: a sound server may
/// answer late, die, and come back. Only that thread ever calls the system's sound libraries.
/// </summary>
public static class AudioDevice
{
    /// <summary>
    /// Milliseconds of sound that wait at the device. With less there would be gaps while all processors are busy, as when a town loads;
    /// with more, sounds would come late.
    /// </summary>
    internal const uint Reserve = 64;

    /// <summary>Players have set their volume for a game this loud.</summary>
    private const float Gain = 0.6875f;

    /// <summary>Seconds of sound that no device has room for when it begins.</summary>
    private const int TooMuch = 3;

    private static readonly TimeSpan BetweenLooks = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(1);
    private static Thread? keeper;

    /// <summary>Each keeper has its own: one that outlives its goodbye must not take the next opening for its own.</summary>
    private static ManualResetEventSlim closing = new();

    private static bool hadServer;

    /// <summary>Returns at once; the device follows as soon as there is one. A mixer that had it before loses it.</summary>
    public static void Open(Sound of) => Open(of, Find);

    /// <param name="find">Asked again and again until it has an output.</param>
    internal static void Open(Sound of, Func<ISoundOutput?> find)
    {
        Close();
        var until = closing = new ManualResetEventSlim();
        keeper = new Thread(() => Keep(of, find, until)) { IsBackground = true, Name = "Sound" };
        keeper.Start();
    }

    /// <summary>When it returns, the mixer is asked no more; its sounds go on unheard.</summary>
    public static void Close()
    {
        closing.Set();
        // A sound server that has yet to answer would hold up the end of the game.
        keeper?.Join(LongestGoodbye);
    }

    private static void Keep(Sound of, Func<ISoundOutput?> find, ManualResetEventSlim until)
    {
        try
        {
            do
            {
                using var output = find();
                if (output == null)
                    continue;
                of.HasDevice = true;
                Play(of.Mixer, output, until);
                of.HasDevice = false;
            }
            while (!until.Wait(BetweenLooks));
        }
        catch (Exception error)
        {
            // It would end the program. The game goes on without sound.
            of.HasDevice = false;
            DebugLog.LogException(error, "Sound");
        }
    }

    /// <summary>Returns when the device is gone or no longer wanted.</summary>
    private static void Play(AudioMixer mixer, ISoundOutput output, ManualResetEventSlim until)
    {
        const int frames = 512;
        Span<float> stereo = stackalloc float[2 * frames];
        var began = Stopwatch.GetTimestamp();
        for (var seconds = 0.0; !until.IsSet; seconds += (double)frames / AudioMixer.SampleRate)
        {
            mixer.Render(stereo);
            foreach (ref var sample in stereo)
                sample *= Gain;
            if (!output.Play(stereo))
                return;
            // ALSA's "null", by which some keep their machine silent, takes all at once: sounds would end as they begin, and this thread
            // never rest.
            if (seconds > TooMuch && Stopwatch.GetElapsedTime(began).TotalSeconds < seconds / 2)
                until.Wait();
        }
    }

    private static ISoundOutput? Find()
    {
        // On Linux the game ended with the library's sound when devices went.
        if (!OperatingSystem.IsLinux())
            return SoundStream.Open();
        if (SoundServer.Open() is { } server)
        {
            hadServer = true;
            return server;
        }
        // One that has died comes back, and must not find its card taken.
        return hadServer ? null : SoundCard.Open();
    }
}
