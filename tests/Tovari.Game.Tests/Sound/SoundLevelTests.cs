using Velmora;

namespace Tovari;

/// <summary>Renders the game's sounds and finds faults such as clicks, gaps and wrong loudness.</summary>
[Collection("Masters")]
public sealed class SoundLevelTests : IDisposable
{
    private const int Rate = AudioMixer.SampleRate;

    private readonly World world = new();
    private readonly SoundCatalogue catalogue = new();

    public SoundLevelTests()
    {
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        world.Module<Sound>().HasDevice = true;
        SoundManager.Create();
        catalogue.LoadTitleScreenSounds();
        catalogue.Load();
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void Sound_effects_stay_within_loudness_limits_and_do_not_click()
    {
        var rows = catalogue.CommonSounds.Values.Concat(catalogue.ScenarioSounds.Values).Concat(catalogue.Reinforcements.Values)
            .Concat(catalogue.Branches.Values.Concat(catalogue.Buildings.Values).Concat(catalogue.Generals.Values).Concat(catalogue.Units.Values)
                .Concat(catalogue.Spells.Values).Concat(catalogue.Skills.Values).SelectMany(static infos => infos));
        var errors = new List<string>();
        var sounds = rows.SelectMany(static row => new[] { (row.Name, row.Volume, Row: row), (Name: row.PitchUpName, Volume: row.PitchUpVolume, Row: row) });
        foreach (var sound in sounds.GroupBy(static sound => (sound.Name, sound.Row.IsInternal, sound.Row.AudioSourceType, sound.Row.IsLoop)))
        {
            var (name, isInternal, type, isLoop) = sound.Key;
            var output = Render(name, isInternal, 1, type, isLoop, out var length);
            var (loudness, loudest) = (MeasureLoudness(output), output.Max(MathF.Abs));
            foreach (var volume in sound.Select(static sound => sound.Volume).Distinct())
            {
                if (loudness + 20 * Math.Log10(volume) is < -38 or > -17 || loudest * volume > 0.5f)
                    errors.Add($"{name} is too loud or too quiet at volume {volume}: it has {loudness + 20 * Math.Log10(volume):F1} dB (allowed: -38 to -17) and a peak of {loudest * volume:F3} (allowed: up to 0.5)");
            }
            if (MathF.Abs(output[0]) > 0.005f || GetLargestStepAt(output, length) > 0.005f)
                errors.Add($"{name} clicks");
        }
        ErrorList.AssertEmpty(errors);
    }

    [Fact]
    public void Music_loops_without_a_gap_and_harmonizes_with_the_effects()
    {
        var errors = new List<string>();
        var keys = new HashSet<(bool HasFSharp, bool HasBFlat)>();
        foreach (var piece in catalogue.Music.Values.DistinctBy(static piece => piece.AudioSourceInfos[AudioSourceType.BASE_BGM].LoopFileName))
        {
            var part = piece.AudioSourceInfos[AudioSourceType.BASE_BGM];
            var output = Render(part.LoopFileName, part.IsInternal, part.LoopVolume, AudioSourceType.BASE_BGM, true, out var length);
            if (MeasureLoudness(output) is < -28 or > -19)
                errors.Add($"{piece.Label} is too loud or too quiet: it has {MeasureLoudness(output):F1} dB (allowed: -28 to -19)");
            if (GetLargestStepAt(output, length) > 0.01f + GetLargestStepBeforeAndAfter(output, length) || MeasureLoudness(output[(length - Rate / 10)..(length + Rate / 10)]) < -45)
                errors.Add($"{piece.Label} has a gap or a click where its loop starts again");
            var tones = MeasureTones(output);
            // content/Sounds/README.md limits effects to C, D, E, G and A. Music fits them if F sharp and B flat are its only sharps and flats.
            if (tones[1] + tones[3] + tones[8] is > 0.03 and var share)
                errors.Add($"{piece.Label}: {share:P0} of its tones clash with the sound effects");
            // The key of a piece is recognized by F sharp instead of F, and by B flat instead of B.
            keys.Add((tones[6] > tones[5], tones[10] > tones[11]));
        }
        ErrorList.AssertEmpty(errors);
        Assert.True(keys.Count > 2, "The pieces of music have too few different keys");
    }

    /// <summary>Music is resumed, for example, when the player closes a window that has its own music.</summary>
    [Fact]
    public void Music_resumes_correctly_from_any_position()
    {
        var part = catalogue.Music.Values.First().AudioSourceInfos[AudioSourceType.BASE_BGM];
        var all = Render(part.LoopFileName, part.IsInternal, part.LoopVolume, AudioSourceType.BASE_BGM, true, out var length);
        var clip = Resources2.Load<AudioClip>((part.IsInternal ? "LocalData/" : "") + part.LoopFileName, allowNull: false)!;
        var info = SoundManager.GetAudioSourceInfo(AudioSourceType.BASE_BGM)!;
        var source = new SceneObject("Music").AddComponent<AudioSource>();
        (source.Clip, source.Volume, source.Group) = (clip, info.Volume * part.LoopVolume, SoundManager.AudioMixer.FindGroup(info.MixerGroup));
        var random = new Random(1);
        int[] positions = [1, 100, 5000, length - 2000, .. Enumerable.Range(0, 300).Select(_ => random.Next(length - 2000))];
        var errors = new List<int>();
        // On a separate thread, as in the game, because an error in the mixer could block the thread forever.
        var device = new Thread(() =>
        {
            var (fadeIn, output) = (new float[Rate / 50], new float[256]);
            foreach (var place in positions)
            {
                source.PlayScheduled(0, (double)place / Rate);
                // The fade-in isn't compared.
                world.Module<Sound>().Mixer.Render(fadeIn);
                world.Module<Sound>().Mixer.Render(output);
                source.Stop();
                world.Module<Sound>().Mixer.Render(new float[Rate / 50]);
                if (!Enumerable.Range(-Rate / 100, Rate / 50).Any(shift => Matches(place + fadeIn.Length / 2 + shift, output)))
                    errors.Add(place);
            }
        }) { IsBackground = true };
        device.Start();
        Polling.WaitUntil(() => !device.IsAlive, "The mixer didn't finish rendering the music");
        ErrorList.AssertEmpty(errors);

        bool Matches(int place, float[] output)
        {
            for (var i = 0; i < output.Length / 2; i++)
            {
                if (place < 0 || MathF.Abs(all[place + i] - output[2 * i]) > 0.0005f)
                    return false;
            }
            return true;
        }
    }

    [Fact]
    public void Music_is_quieter_than_touch_sounds_which_are_quieter_than_reward_sounds()
    {
        SEClips[] rewards = [SEClips.GetStar, SEClips.AcceptPrize, SEClips.Gem_Get, SEClips.EndBuilding, SEClips.LevelUp, SEClips.RankUp, SEClips.DropCard_Get_SR,
            SEClips.LoginBonus_Collect_1, SEClips.GeneralUnlock, SEClips.CombineLevelup, SEClips.EvolutionResult];
        (BGMClips Clip, SoundScene Scene)[] music = [(BGMClips.Field, SoundScene.FIELD), (BGMClips.PreBattle, SoundScene.BATTLE), (BGMClips.Battle, SoundScene.BATTLE),
            (BGMClips.BattleWin, SoundScene.BATTLE_RESULT), (BGMClips.BattleLose, SoundScene.BATTLE_RESULT)];
        var quietestReward = rewards.Min(clip => Measure(catalogue.CommonSounds[clip]));
        var touches = catalogue.Buildings.Where(static entry => entry.Key.Item2 == BuildingSEType.Touch).SelectMany(static entry => entry.Value)
            .Concat([catalogue.CommonSounds[SEClips.Touch], catalogue.CommonSounds[SEClips.Ok], catalogue.CommonSounds[SEClips.Cancel]])
            .DistinctBy(static info => (info.Name, info.Volume)).Select(info => (Loudness: Measure(info), info.Name)).Order().ToList();
        var loudestMusic = music.Max(piece =>
        {
            SoundManager.AudioMixer.TransitionTo(SoundManager.AudioMixer.FindSnapshot(catalogue.Scenes[piece.Scene].MainSnapShot)!, 0);
            var part = catalogue.Music[piece.Clip.ToString()].AudioSourceInfos[AudioSourceType.BASE_BGM];
            return MeasureLoudness(Render(part.LoopFileName, part.IsInternal, part.LoopVolume, AudioSourceType.BASE_BGM, true, out _));
        });
        Assert.True(touches[^1].Loudness < quietestReward - 1, $"The touch sound {touches[^1].Name} has {touches[^1].Loudness:F1} dB, but must be at least 1 dB quieter than the quietest reward sound, which has {quietestReward:F1} dB");
        Assert.True(loudestMusic < touches[0].Loudness - 1, $"The touch sound {touches[0].Name} has {touches[0].Loudness:F1} dB, but must be at least 1 dB louder than the music, which has {loudestMusic:F1} dB");

        double Measure(SEInfo info) => MeasureLoudness(Render(info));
    }

    [Fact]
    public void Voice_of_a_card_that_uses_a_skill_is_louder_than_the_sound_of_the_cutin_at_that_time()
    {
        var cutin = Render(catalogue.CommonSounds[SEClips.BattleCutinNormal]);
        var voices = catalogue.Units.Where(static entry => entry.Key.Item2 == UnitSEType.Skill).SelectMany(static entry => entry.Value);
        foreach (var voice in voices.DistinctBy(static info => (info.Name, info.Volume, info.Delay)))
            Assert.True(MeasureLoudness(Render(voice)) > MeasureLoudness(cutin[(int)(voice.Delay * Rate)..]) + 3, voice.Name);
    }

    private float[] Render(SEInfo info) => Render(info.Name, info.IsInternal, info.Volume, info.AudioSourceType, false, out _);

    /// <summary>Plays a sound and returns its left channel, with an additional second in which a loop starts again.</summary>
    /// <param name="length">The length of the sound without the additional second, in samples.</param>
    private float[] Render(string file, bool isInternal, float volume, AudioSourceType type, bool isLoop, out int length)
    {
        var clip = Resources2.Load<AudioClip>((isInternal ? "LocalData/" : "") + file, allowNull: false)!;
        Polling.WaitUntil(() => clip.IsLoaded, $"{file} wasn't loaded");
        var info = SoundManager.GetAudioSourceInfo(type)!;
        var source = new SceneObject(file).AddComponent<AudioSource>();
        (source.Clip, source.Loop, source.Volume, source.Group) = (clip, isLoop, info.Volume * volume, SoundManager.AudioMixer.FindGroup(info.MixerGroup));
        source.Play();
        length = (int)(clip.Length * Rate);
        var stereo = new float[2 * (length + Rate)];
        world.Module<Sound>().Mixer.Render(stereo);
        source.Stop();
        // Renders the fade-out of this sound, so that it isn't mixed into the next one.
        world.Module<Sound>().Mixer.Render(new float[Rate / 10]);
        // Not with LINQ, which would be too slow for millions of samples.
        var left = new float[stereo.Length / 2];
        for (var i = 0; i < left.Length; i++)
            left[i] = stereo[2 * i];
        return left;
    }

    /// <summary>Returns the largest step between two samples around a position, such as the end of a sound or the start of the next loop.</summary>
    private static float GetLargestStepAt(float[] samples, int position)
        => Enumerable.Range(position - 2, 5).Max(i => MathF.Abs(samples[i] - samples[i - 1]));

    /// <summary>
    /// Returns the largest step near this position, for comparison. Checks one place per millisecond (48 samples), up to 20 ms before and after it.
    /// </summary>
    private static float GetLargestStepBeforeAndAfter(float[] samples, int position)
        => Enumerable.Range(1, 20).Max(milliseconds => Math.Max(GetLargestStepAt(samples, position - milliseconds * 48), GetLargestStepAt(samples, position + milliseconds * 48)));

    /// <summary>Returns the loudness of the loudest tenth of a second in decibels, with low and high tones weighted as by the human ear.</summary>
    private static double MeasureLoudness(float[] samples)
    {
        const int Window = Rate / 10;
        // The K-weighting of the standard ITU-R BS.1770 for 48 kHz: one filter boosts high tones, the other reduces low ones.
        var output = ApplyFilter(ApplyFilter(samples, 1.535, -2.692, 1.198, -1.691, 0.7325), 1, -2, 1, -1.99, 0.99007);
        var (sum, loudest) = (0.0, 0.0);
        for (var i = 0; i < output.Length; i++)
        {
            sum += output[i] * output[i] - (i < Window ? 0 : output[i - Window] * output[i - Window]);
            loudest = Math.Max(loudest, sum);
        }
        return 10 * Math.Log10(loudest / Window + 1e-12);
    }

    /// <summary>Applies a digital filter of second order (biquad) with the given coefficients.</summary>
    private static float[] ApplyFilter(float[] samples, double b0, double b1, double b2, double a1, double a2)
    {
        var result = new float[samples.Length];
        var (x1, x2, y1, y2) = (0.0, 0.0, 0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            var y = b0 * samples[i] + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, samples[i], y1, y);
            result[i] = (float)y;
        }
        return result;
    }

    /// <summary>Returns the share of each of the twelve tones in the two octaves from middle C, beginning with C.</summary>
    private static double[] MeasureTones(float[] samples)
    {
        const int Window = 16384;
        var fade = Enumerable.Range(0, Window).Select(static i => 1 - Math.Cos(Math.Tau * i / Window)).ToArray();
        var energy = new double[12];
        // Measures only every third window. A window lasts a third of a second.
        for (var start = 0; start + Window <= samples.Length; start += 3 * Window)
        {
            for (var key = 0; key < 24; key++)
            {
                // The Goertzel algorithm measures the energy at the frequency of the key. Key 0 is middle C with 261.63 Hz.
                var turn = 2 * Math.Cos(Math.Tau * 261.63 * Math.Pow(2, key / 12.0) / Rate);
                var (last, before) = (0.0, 0.0);
                for (var i = 0; i < Window; i++)
                    (last, before) = (samples[start + i] * fade[i] + turn * last - before, last);
                energy[key % 12] += last * last + before * before - turn * last * before;
            }
        }
        var sum = energy.Sum();
        return Array.ConvertAll(energy, tone => tone / sum);
    }
}
