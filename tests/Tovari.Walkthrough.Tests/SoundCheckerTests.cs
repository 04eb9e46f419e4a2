/*
 * Checks that a walk fails when sounds are doubled or go on too long. The test starts the sounds
 * of each frame through Begin, runs that frame, and then waits with the loops still on. No battle
 * is ever started, so a looping effect counts as a fault, while music and ambience may loop.
 */
using Tovari.Engine;
using Tovari.Engine.Tests;

namespace Tovari.Walkthrough.Tests;

[Collection("Window")]
public class SoundCheckerTests
{
    /// <param name="sounds">Sounds that begin in each frame. A space separates frames, and + separates sounds; group/name* is a loop.</param>
    [WindowTheory]
    [InlineData("bell+bell", "The sound \"bell\" starts twice in one frame")]
    [InlineData("bell+gong bell", null)]
    [InlineData("Effects/crank*", "The sound \"crank\" still loops, although no battle is running")]
    [InlineData("Music/day* Music/evening*", "The music \"day\" is still playing during \"evening\"")]
    [InlineData("Music/day* Ambience/birds*", null)]
    public void A_walk_fails_if_sounds_are_doubled_or_continue_too_long(string sounds, string? fault)
    {
        using var world = new World();
        using var window = new GameWindow(world, "Sounds");
        using var game = new WalkGame(world, window, Pictures.Folder, TextWriter.Null);
        var mix = AudioMix.Parse("<mix><group name=\"Music\"/><group name=\"Ambience\"/><group name=\"Effects\"/></mix>");
        var clips = new Dictionary<string, AudioClip>();
        // Catches whatever a frame or the wait throws, and gives null if nothing does, so the
        // cases with and without a fault share one comparison below.
        var error = Record.Exception(() =>
        {
            // "bell+gong bell" gives two frames: bell and gong begin in the first, and bell again
            // in the second. That is no doubling, because the two bells begin in different frames.
            foreach (var frame in sounds.Split(' '))
            {
                foreach (var sound in frame.Split('+'))
                    Begin(sound);
                game.RunFrame();
            }
            // Gives two pieces of music time to sound together, as an overlap may need to last a
            // while before it counts as a fault. The clips are 3 seconds long, so none ends during
            // the wait.
            game.Wait(1.5f);
        });
        Assert.Equal(fault, error?.Message);

        void Begin(string sound)
        {
            // "Music/day*" gives "day", and "bell", which has no group, stays as it is.
            var name = sound.Split('/')[^1].Trim('*');
            // A repeated name gets the same clip again. With a clip for each start, "bell+bell"
            // would be two different sounds that happen to share a name. The samples are all zero,
            // so the test is silent.
            if (!clips.TryGetValue(name, out var clip))
                clips[name] = clip = new AudioClip(name, new float[3 * AudioMixer.SampleRate], 1, AudioMixer.SampleRate);
            var source = new SceneObject(name).AddComponent<AudioSource>();
            if (!sound.EndsWith('*'))
            {
                source.PlayOneShot(clip);
                return;
            }
            (source.Clip, source.Loop, source.Group) = (clip, true, mix.FindGroup(sound.Split('/')[0]));
            // Only loops get here, and they need a group before the slash. Clip, loop and group
            // are set before the source starts, so that its first frame already has them.
            source.Play();
        }
    }
}
