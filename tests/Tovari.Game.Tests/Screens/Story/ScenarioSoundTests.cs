/*
 * Checks the story's background music and ambient sound through CustomUtageSoundSystem, together
 * with the SoundManager. Play passes on a sound that is loaded asynchronously, so the tests wait
 * until its group is playing before they inspect or stop it.
 */
using Velmora;

namespace Tovari;

[Collection("Shared state")]
public sealed class ScenarioSoundTests : SessionTest
{
    private readonly CustomUtageSoundSystem soundSystem;

    public ScenarioSoundTests()
    {
        // The sound manager has to be created and loaded before the tests play anything through
        // the sound system.
        SoundManager.Create();
        SoundManager.Load();
        soundSystem = new CustomUtageSoundSystem(Resources2.LoadAndInstantiatePrefab("LocalData/UI/Prefabs/Story/StoryUI_Utage").GetComponent<ScenarioPlayer>()!);
    }

    [Fact]
    public void Only_the_music_that_was_requested_last_is_played()
    {
        Play("Bgm", "calm");
        // Requested without waiting for the first piece, so calm may still be loading when merry
        // replaces it.
        Play("Bgm", "merry");
        WaitUntil(() => soundSystem.IsPlaying("Bgm", ""));
        Assert.Equal("merry", SoundManager.GetMainAudioSource(AudioSourceType.BASE_BGM, AudioSourceMultiType.SECONDARY)!.Clip!.Name);
    }

    [Fact]
    public void Ambient_sound_plays_with_the_music_and_can_be_stopped_separately()
    {
        Play("Bgm", "calm");
        Play("Ambience", "birds");
        WaitUntil(() => soundSystem.IsPlaying("Bgm", "") && soundSystem.IsPlaying("Ambience", ""));
        soundSystem.Stop("Ambience", "", 0);
        Step(0.1f);
        Assert.Equal((true, false), (soundSystem.IsPlaying("Bgm", ""), soundSystem.IsPlaying("Ambience", "")));
        soundSystem.StopAll(0);
        Step(0.1f);
        Assert.False(soundSystem.IsPlaying("Bgm", ""));
    }

    private void Play(string group, string label)
        => soundSystem.Play(group, label, new(label, new("Sounds/BGM/" + label, label, Resources2.LoadAsync<AudioClip>("Sounds/BGM/" + label, true))), 0, 0);
}
