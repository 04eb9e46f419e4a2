/*
 * Runs the content build on small source files in a temporary folder and checks what comes out. A
 * test writes sources below content with Write, calls Build, and then either compares the returned
 * mistakes or loads the finished packs through the AssetStore of a fresh World. The constructor
 * supplies a valid base of sources, so a test adds or spoils only what it is about. Packs and the
 * build cache lie next to content in the same folder, which lets a test build repeatedly and see
 * what a change does. PagePacker is tested directly, without a build.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class ContentBuilderTests : IDisposable
{
    /// <summary>
    /// COLOR isn't a valid fill and must be replaced before the text is written. The drawing is 8
    /// by 4 units but is built at twice that size, so tests expect sprites of 16 by 8 pixels.
    /// </summary>
    private const string Square = """<svg xmlns="http://www.w3.org/2000/svg" width="8" height="4" data-pivot="0,1" data-border="1,1,2,1"><rect width="8" height="4" fill="COLOR"/></svg>""";

    private readonly string folder = Directory.CreateTempSubdirectory("tovari-content").FullName;

    /// <summary>
    /// Nothing creates this folder before the first build, and the test of unwritable packs relies
    /// on that by putting a file at this path.
    /// </summary>
    private string PacksFolder => Path.Combine(folder, "packs");

    /// <summary>
    /// xUnit creates a new instance for each test case, so each one starts with these six files, no
    /// packs and an empty cache.
    /// </summary>
    public ContentBuilderTests()
    {
        Write("UI/Icons.atlas/red.svg", Square.Replace("COLOR", "#f00"));
        Write("UI/Icons.atlas/blue.svg", Square.Replace("COLOR", "#00f"));
        // The part's own attribute sprite is the default for {sprite}: a plain Icon element shows
        // UI/Icons:red, and one with sprite="blue" shows UI/Icons:blue.
        Write("UI/Common.parts.xml", "<parts>\n<part name=\"Icon\" sprite=\"red\"><SpriteRenderer sprite=\"UI/Icons:{sprite}\"/></part>\n</parts>");
        Write("UI/Row.xml", "<Object>\n  <Icon/>\n</Object>");
        // The set element changes the Icon inside the included row without touching UI/Row itself.
        // The underscore puts the Camera on the enclosing object, which is why a test finds it on
        // the window's root.
        Write("UI/Window.xml", "<Object>\n  <Template src=\"UI/Row\"><set at=\"Icon\" sortingOrder=\"7\"/></Template>\n  <_Camera enabled=\"false\"/>\n</Object>");
        Write("Texts/words.csv", "Name,Text\nGOLD,金");
    }

    /// <summary>
    /// xUnit calls this after each test case, also when the test has failed. The deletion must be
    /// recursive because the folder holds sources, packs and cache.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Templates_sprites_and_texts_can_be_loaded_from_the_built_packs()
    {
        // A build with mistakes keeps the old packs, so an empty list has to be asserted before
        // the loaded content means anything.
        Assert.Empty(Build(out _));
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);

        var window = Scene.Instantiate(store.Load<Template>("UI/Window")!);
        Assert.False(window.GetComponent<Camera>()!.Enabled);
        var icon = window.GetComponentInChildren<SpriteRenderer>()!;
        var sprite = icon.Sprite!;
        // The 7 comes from the set element in UI/Window, and the size is 8 by 4 doubled.
        Assert.Equal(("red", 7, 16, 8), (sprite.Name, icon.SortingOrder, sprite.Width, sprite.Height));
        // Borders are in pixels and grow with the picture, from 1,1,2,1 to 2,2,4,2. The pivot is a
        // fraction of the size and stays 0,1.
        Assert.Equal((new Vector2(0, 1), new Vector4(2, 2, 4, 2)), (sprite.Pivot, sprite.Border));
        Assert.Equal(["blue", "red"], store.Load<SpriteAtlas>("UI/Icons")!.Sprites.Select(s => s.Name));
        Assert.EndsWith("金", store.Load<TextAsset>("Texts/words")!.Text);
    }

    [Fact]
    public void Materials_keep_shader_and_values_and_mistakes_in_them_are_reported()
    {
        Write("UI/mask.svg", Square.Replace("COLOR", "#fff"));
        // The texture is named with .png although its source is mask.svg, because drawings are
        // built into pictures and are known by that name.
        Write("UI/Faded_mat.mat", "<Material shader=\"Sprites/SeparateAlpha Mip Bias Color By UnderClear\" additive=\"true\"\n _AlphaTex=\"UI/mask.png\" _AlphaEnd=\"0.6\"/>");
        Write("UI/Card.xml", "<SpriteRenderer material=\"UI/Faded_mat\"/>");
        Assert.Empty(Build(out _));
        using (var world = new World())
        {
            var store = world.Module<AssetStore>();
            store.AddPacksFromFolder(PacksFolder);
            var card = Scene.Instantiate(store.Load<Template>("UI/Card")!);
            var material = store.Load<Material>("UI/Faded_mat.mat")!;
            // The template names the material without its extension and the test loads it with
            // .mat. Both must lead to the same object, so the store may not keep one copy for each
            // spelling.
            Assert.Same(material, card.GetComponent<SpriteRenderer>()!.Material);
            Assert.Equal(("Sprites/SeparateAlpha Mip Bias Color By UnderClear", true), (material.Shader.Name, material.Additive));
            Assert.Equal(("mask", 0.6f), (material.Values.GetTexture("_AlphaTex")!.Name, material.Values.GetFloat("_AlphaEnd")));
        }

        Write("UI/Faded_mat.mat", "<Material shader=\"Sprites/Default\"\n _MainTex=\"UI/gone\"\n _AlphaEnd=\"1\"\n additive=\"x\"/>");
        Write("UI/Other.mat", "<Material\n shader=\"Sprites/Defualt\"/>");
        // A mistake reads "file(line,column): error CODE: text". The cut is made at the first ": "
        // after the word error, because an earlier one already follows the closing bracket. What
        // remains ends with the code, so the wording of the text doesn't matter here.
        Assert.Equal(
            ["UI/Faded_mat.mat(2,2): error TMP13", "UI/Faded_mat.mat(3,2): error MAT03", "UI/Faded_mat.mat(4,2): error TMP12", "UI/Other.mat(2,2): error MAT02"],
            Build(out _).Select(m => m.ToString()[..m.ToString().IndexOf(": ", m.ToString().IndexOf("error", StringComparison.Ordinal), StringComparison.Ordinal)]));
    }

    /// <summary>
    /// The names differ in one letter. With Tap the lookup in the game's code succeeds, with Tip it
    /// finds nothing and must be reported.
    /// </summary>
    [Theory]
    [InlineData("SettingButton_Tap", false)]
    [InlineData("SettingButton_Tip", true)]
    public void Objects_that_the_code_looks_up_must_exist_in_the_template(string name, bool isMistake)
    {
        Write("LocalData/FieldElements/Prefabs/MainSceneUI.xml", "<Object/>");
        Write("UI/Prefabs/Statics/MainScene/Panels/System/SettingsPopup.xml", $"<Object>\n  <Object name=\"{name}\"/>\n</Object>");
        // This nearly empty template may lack other objects that the code looks up too, so only
        // mistakes about this one name are counted.
        var mistakes = Build(out _).Select(static mistake => mistake.ToString()).Where(static text => text.Contains("an object \"SettingButton_Tap\"")).ToArray();
        Assert.Equal(isMistake, mistakes.Length > 0);
        // The mistake is placed at the lookup in the C# source, not in the template. For the valid
        // name the array is empty and this check passes by itself, so the line above decides that
        // case.
        Assert.All(mistakes, static text => Assert.StartsWith("../src/Tovari.Game/Screens/App/UserSettingsUIAction.cs(", text));
    }

    [Fact]
    public void A_missing_object_is_reported_even_if_another_screen_has_it()
    {
        const string Panels = "UI/Prefabs/Statics/MainScene/Panels/";
        Write("LocalData/FieldElements/Prefabs/MainSceneUI.xml", "<Object/>");
        Write(Panels + "League/LeagueMain.xml", "<Object/>");
        // Only this screen gets an EmptyLabel. If the check pooled the names of all templates,
        // this one would hide its absence from LeagueMain.
        Write(Panels + "Message/DirectMessages.xml", "<Object>\n  <Object name=\"EmptyLabel\"/>\n</Object>");
        var mistakes = Build(out _).Select(static mistake => mistake.ToString()).Where(static text => text.Contains("an object \"EmptyLabel\"")).ToArray();
        Assert.Contains(mistakes, static text => text.Contains("/LeagueMainUIAction.cs("));
        Assert.DoesNotContain(mistakes, static text => text.Contains("/DirectMessage"));
    }

    [Fact]
    public void Components_without_a_required_field_are_reported()
    {
        Write("UI/Spell.xml", "<Object>\n  <_MagicAnimatorComponent/>\n</Object>");
        // Column 4 is the element's name after two spaces and the bracket. The message gives the
        // component's name without the underscore, which belongs only to the notation in
        // templates.
        Assert.Equal("UI/Spell.xml(2,4): error TMP17: MagicAnimatorComponent needs a value for animator", Assert.Single(Build(out _)).ToString());
    }

    [Fact]
    public void FindDamagedFile_returns_the_pack_that_is_missing_or_damaged()
    {
        Assert.Empty(Build(out _));
        Assert.Null(AssetPackList.FindDamagedFile(PacksFolder));
        var (texts, pictures) = (Path.Combine(PacksFolder, "texts.pack"), Path.Combine(PacksFolder, "ui.pack"));
        using (var file = File.OpenWrite(pictures))
        {
            // Overwriting the last byte keeps the file's length, so the damage can be found only
            // by looking at the contents.
            file.Seek(-1, SeekOrigin.End);
            file.WriteByte(0x5A);
        }
        Assert.Equal("ui.pack", AssetPackList.FindDamagedFile(PacksFolder));
        // Now both packs are bad, the pictures damaged and the texts missing. The method returns a
        // single name, and here it has to be the missing pack.
        File.Delete(texts);
        Assert.Equal("texts.pack", AssetPackList.FindDamagedFile(PacksFolder));
    }

    [Fact]
    public void Releasing_an_asset_also_releases_the_assets_that_it_uses()
    {
        Write("UI/icon.svg", Square.Replace("COLOR", "#fff"));
        Write("UI/Plain.mat", "<Material shader=\"Sprites/Default\" _MainTex=\"UI/icon\"/>");
        Build(out _);
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);
        // Each call loads the sprite again and so adds one more use of it, which keeps the atlas
        // in memory.
        var page = () => store.Load<Sprite>("UI/Icons:red")!.Texture;

        // The atlas is unloaded once red and blue are released: the missing sprite doesn't count.
        var (red, blue) = (store.Load<Sprite>("UI/Icons:red"), store.Load<Sprite>("UI/Icons:blue"));
        // If this failed load counted as a use of the atlas, the atlas would survive the releases
        // below and the texture would be the old one.
        Assert.Null(store.Load<Sprite>("UI/Icons:green", allowNull: true));
        // Red goes from one use to none, but blue still holds the atlas, so the next load returns
        // the same sprite and counts as a new use. Only after red and blue are both released does
        // page() load a new texture.
        store.Release(red);
        Assert.Same(red, store.Load<Sprite>("UI/Icons:red"));
        store.Release(red);
        store.Release(blue);
        var texture = page();
        Assert.NotSame(red!.Texture, texture);

        // Releasing the material doesn't release its texture, because the texture was also loaded separately.
        var icon = store.Load<Texture>("UI/icon");
        var material = store.Load<Material>("UI/Plain");
        store.Release(material);
        Assert.Same(icon, store.Load<Texture>("UI/icon"));
        // Two releases match the two direct loads of the icon. The material's own use ended with
        // its release, so nothing holds the texture any more and loading the material has to
        // create a new one.
        store.Release(icon);
        store.Release(icon);
        Assert.NotSame(icon, store.Load<Material>("UI/Plain")!.MainTexture);

        // If its texture is destroyed, the atlas is loaded again.
        Scene.Destroy(texture);
        Assert.True(page().Exists());
    }

    [Fact]
    public void Transparent_pixels_around_a_drawing_have_its_colour()
    {
        // The diamond touches the middle of each side and leaves the four corners transparent, so
        // the picture has many pixels that the drawing doesn't cover.
        Write("UI/tile.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"24\" height=\"12\"><path d=\"M12 0L24 6L12 12L0 6Z\" fill=\"#a3c974\"/></svg>");
        Assert.Empty(Build(out _));
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);
        var pixels = store.Load<Texture>("UI/tile")!.Pixels;
        // A pixel takes four bytes, and alpha, the fourth, isn't compared. Transparent pixels need
        // the right colour as well, because smooth scaling mixes neighbouring pixels and would
        // otherwise give the drawing a fringe. The differences of the three channels may add up to
        // 3, which leaves room for rounding.
        for (var i = 0; i < pixels.Length; i += 4)
            Assert.True(Math.Abs(pixels[i] - 0xa3) + Math.Abs(pixels[i + 1] - 0xc9) + Math.Abs(pixels[i + 2] - 0x74) <= 3, $"Pixel {i / 4} doesn't have the colour of the drawing");
    }

    [Fact]
    public void Missing_mask_textures_are_generated_and_existing_ones_are_kept()
    {
        foreach (var name in new[] { "S_01_main", "S_01_thumb", "Own_main", "Own_mask", "B_SpriteData.atlas/B_0_0_0" })
            Write($"UI/{name}.svg", Square.Replace("COLOR", "#f00"));
        Assert.Empty(Build(out _));
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);
        // The second byte is the green of the first pixel. The generated masks for S_01 and B have
        // 255 there, while Own_mask comes from a red drawing and has 0, which proves that it
        // wasn't replaced.
        Assert.Equal([255, 255, 0], new[] { "S_01", "B", "Own" }.Select(n => store.Load<Texture>($"UI/{n}_mask.png")!.Pixels[1]));
    }

    [Fact]
    public void Story_scripts_are_packed_unchanged_and_their_mistakes_are_reported()
    {
        const string script = "<hints>\n  <message>はい</message>\n</hints>\n";
        Write("Stories/StageStories/SinglePlayer/s1.xml", script);
        Assert.Empty(Build(out _));
        using (var world = new World())
        {
            var store = world.Module<AssetStore>();
            store.AddPacksFromFolder(PacksFolder);
            Assert.Equal(script, store.Load<TextAsset>("Stories/StageStories/SinglePlayer/s1.xml")!.Text);
        }

        Write("Stories/StageStories/SinglePlayer/s1.xml", "<hints>\n  <talk>\n</hints>");
        Assert.StartsWith("Stories/StageStories/SinglePlayer/s1.xml(3,3): error XML", Build(out _).Single().ToString());

        Write("Masters/SinglePlayer/s1.base", "K Castle 1\n\nmap\nKKKK\nKKKK\nKKKK\nKKKK");
        Write("Stories/StageStories/SinglePlayer/s1.xml", """
            <hints>
              <starteffect id="castle" x="20" y="20"/>
              <starteffect id="castle" x="20" y="20"/>
              <starteffect id="meadow" x="3" y="3"/>
              <starteffect id="all" x="20" y="20"/>
              <endeffect id="caste"/>
              <talk name="エルナ">はい</talk>
              <shout/>
            </hints>
            """);
        // Only GUI01 is compared, so mistakes with other codes, such as some from the small map,
        // wouldn't disturb the list.
        Assert.Equal(
            [3, 4, 5, 6, 7, 8],
            Build(out _).Where(static mistake => mistake.Code == "GUI01").Select(static mistake => mistake.Place.Line));

        // Without stories and masters, the next build has to remove their packs from earlier
        // builds, and the damage check must no longer expect them.
        Directory.Delete(Path.Combine(folder, "content/Stories"), recursive: true);
        Directory.Delete(Path.Combine(folder, "content/Masters"), recursive: true);
        Build(out _);
        Assert.Equal(["texts.pack", "ui.pack"], Directory.GetFiles(PacksFolder, "*.pack").Select(Path.GetFileName).Order());
        Assert.Null(AssetPackList.FindDamagedFile(PacksFolder));
    }

    [Fact]
    public void Sounds_are_generated_from_recipes_and_missing_sounds_are_silent()
    {
        // The second tone starts at 0.1 and lasts 0.4 seconds, which makes the clip 0.5 seconds
        // long. The volume of 0.5 is the peak that the rendered samples are measured against.
        Write("Sounds/coin.sound", "<SoundRecipe volume=\"0.5\"><tones><item pitch=\"1568\" length=\"0.1\"/><item pitch=\"2093\" start=\"0.1\" length=\"0.4\"/></tones></SoundRecipe>");
        Write("Sounds/Main.mixer", "<mix><group name=\"Master\"/></mix>");
        Assert.Empty(Build(out _));
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);

        var coin = store.Load<AudioClip>("Sounds/coin.wav")!;
        // Clips are loaded in the background, so length and samples are used only after IsLoaded
        // is set.
        Polling.WaitUntil(() => coin.IsLoaded, "The sound wasn't loaded in time");
        Assert.Equal(0.5, coin.Length, 3);
        var source = new SceneObject("Source").AddComponent<AudioSource>();
        source.PlayOneShot(coin);
        // The mixer writes two channels, so this many floats hold half a second, exactly the
        // length of the coin. The second rendering therefore starts after the coin has ended and
        // contains only the missing sound.
        var samples = new float[AudioMixer.SampleRate];
        world.Module<Sound>().Mixer.Render(samples);
        Assert.InRange(samples.Max(), 0.45f, 0.51f);

        Assert.Equal("Master", store.Load<AudioMix>("Sounds/Main")!.Groups[0].Path);
        source.PlayOneShot(store.Load<AudioClip>("Sounds/gone")!);
        world.Module<Sound>().Mixer.Render(samples);
        Assert.All(samples, s => Assert.Equal(0, s));
    }

    [Fact]
    public void Variants_of_a_sound_alternate_and_music_loops_seamlessly()
    {
        Write("Sounds/hit.sound", "<SoundRecipe variants=\"2\"><tones><item instrument=\"Noise\" length=\"0.1\"/></tones></SoundRecipe>");
        // The note and its seven dashes make 8 steps, and *4 makes 32. The expected 16 seconds
        // mean half a second for each step at tempo 60.
        Write("Sounds/song.sound", "<MusicRecipe tempo=\"60\"><parts><item instrument=\"Flute\" notes=\"A4-------*4\"/></parts></MusicRecipe>");
        Assert.Empty(Build(out _));
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);
        var (hit, song) = (store.Load<AudioClip>("Sounds/hit")!, store.Load<AudioClip>("Sounds/song")!);
        Polling.WaitUntil(() => hit.IsLoaded && song.IsLoaded, "The sounds weren't loaded in time");
        Assert.Equal((0.1, 16), (hit.Length, song.Length));
        var source = new SceneObject("Source").AddComponent<AudioSource>();
        // Each rendering of 0.2 seconds outlasts the 0.1 seconds of the sound, so no play runs
        // into the next. ToList runs the three plays once and in order; a lazy sequence would play
        // again at each access and shift the variants.
        var samples = Enumerable.Range(0, 3).Select(_ =>
        {
            source.PlayOneShot(hit);
            return Render(0.2);
        }).ToList();
        Assert.NotEqual(samples[0], samples[1]);
        Assert.Equal(samples[0], samples[2]);

        (source.Clip, source.Loop) = (song, true);
        // Starting at 15 of 16 seconds, the rendering of 3 seconds holds the last second of the
        // song and then the first two of its next round.
        source.PlayScheduled(0, from: 15);
        var end = Render(3);
        source.Stop();
        // The result is dropped, so that anything the mixer still produces after Stop stays out of
        // the comparison.
        Render(0.1);
        source.Play();
        // Skipping two channels of one second leaves the part after the loop point. It must equal
        // a fresh start sample by sample, so a gap or a shift at the join would fail.
        Assert.Equal(end[(2 * AudioMixer.SampleRate)..], Render(2));

        // Each call moves the mixer on by the given time, so the order of calls decides what is
        // heard.
        float[] Render(double seconds)
        {
            var samples = new float[2 * (int)(seconds * AudioMixer.SampleRate)];
            world.Module<Sound>().Mixer.Render(samples);
            return samples;
        }
    }

    [Fact]
    public void Sprites_in_an_atlas_are_surrounded_by_their_own_edge_colour()
    {
        Build(out _);
        using var world = new World();
        var store = world.Module<AssetStore>();
        store.AddPacksFromFolder(PacksFolder);
        foreach (var sprite in store.Load<SpriteAtlas>("UI/Icons")!.Sprites)
        {
            // The bytes are red, green, blue and alpha. Read as a little-endian number, alpha
            // comes first, so opaque red is ff0000ff and opaque blue ffff0000.
            var expected = sprite.Name == "red" ? 0xff0000ff : 0xffff0000;
            // The range reaches two pixels beyond the sprite on each side, so 20 by 12 pixels are
            // checked for a sprite of 16 by 8. The margin has to lie within the page.
            for (var y = sprite.Y - 2; y < sprite.Y + sprite.Height + 2; y++)
            {
                for (var x = sprite.X - 2; x < sprite.X + sprite.Width + 2; x++)
                    Assert.Equal(expected, BitConverter.ToUInt32(sprite.Texture.Pixels, (y * sprite.Texture.Width + x) * 4));
            }
        }
    }

    [Fact]
    public void Only_content_affected_by_a_change_is_rebuilt()
    {
        Build(out var all);
        Assert.Equal(5, all);
        // Each call of Build uses a new ContentBuilder, so only the cache folder can tell it that
        // nothing has changed.
        Build(out var none);
        Assert.Equal(0, none);

        Write("Texts/words.csv", "Name,Text\nGOLD,黄金");
        Build(out var table);
        Assert.Equal(1, table);

        // UI/Window.xml contains the row, so both are built.
        Write("UI/Row.xml", "<Object>\n  <Icon/><Icon/>\n</Object>");
        Build(out var templates);
        Assert.Equal(2, templates);
    }

    [Fact]
    public void Mistakes_are_reported_with_file_and_line_and_keep_the_old_packs()
    {
        Build(out _);
        var before = File.ReadAllBytes(Path.Combine(PacksFolder, "ui.pack"));
        // The part Icon shows red by default, so this deletion breaks the shared part although its
        // file isn't touched.
        File.Delete(Path.Combine(folder, "content/UI/Icons.atlas/red.svg"));
        Write("UI/Bad.xml", "<Object>\n  <SpriteRenderer\n    colour=\"fff\"/>\n</Object>");
        // Only the border changes, and its value 8 alone takes up the whole width of the drawing.
        // Column 79 in the expected mistake is where data-border begins.
        Write("UI/Icons.atlas/wide.svg", Square.Replace("COLOR", "red").Replace("1,1,2,1", "1,1,8,1"));
        Write("Texts/notes.doc", "?");
        Write("Sounds/Main.mixer", "<mix>\n  <grup/>\n</mix>");
        Write("Sounds/flat.sound", "<SoundRecipe/>");
        // Blue is found both by its short name and with its atlas, so only the third line, with
        // green, is a mistake.
        Write("UI/Icons.font", "letters sans\na blue\nb green\nc UI/Icons:blue");

        var mistakes = Build(out _).Select(m => m.ToString()).ToList();

        // Mistakes are sorted by path with capitals before small letters, so Main.mixer precedes
        // flat.sound. The checks below rely on these positions.
        Assert.Equal(7, mistakes.Count);
        Assert.StartsWith("Sounds/Main.mixer(2,4): error MIX01: ", mistakes[0]);
        Assert.StartsWith("Sounds/flat.sound(1,2): error SND02: ", mistakes[1]);
        Assert.StartsWith("Texts/notes.doc(1,1): error CNT01: ", mistakes[2]);
        Assert.StartsWith("UI/Bad.xml(3,5): error TMP11: SpriteRenderer has no field colour", mistakes[3]);
        // A mistake in a shared part is reported once, however many templates use it.
        Assert.Equal("UI/Common.parts.xml(2,48): error TMP13: There is no Sprite UI/Icons:red; available are blue, wide", mistakes[4]);
        Assert.StartsWith("UI/Icons.atlas/wide.svg(1,79): error SVG04: ", mistakes[5]);
        Assert.Equal("UI/Icons.font(3,1): error FNT01: There is no picture green", mistakes[6]);
        Assert.Equal(before, File.ReadAllBytes(Path.Combine(PacksFolder, "ui.pack")));
    }

    [Fact]
    public void Packs_that_cannot_be_written_are_reported_like_a_mistake()
    {
        // A file instead of the folder, because a test can't fill the disk.
        File.WriteAllText(PacksFolder, "");
        // The place is the full path of the packs folder rather than a path within the content,
        // and (1,1) stands in because no line is involved.
        Assert.StartsWith(PacksFolder + "(1,1): error CNT05: Can't write the packs: ", Assert.Single(Build(out _)).ToString());
    }

    /// <summary>
    /// A wrong value is reported where it was written: bleu is passed to the part Icon, and the
    /// mistake points to that attribute in UI/Bad.xml, not to the part that uses it.
    /// </summary>
    [Theory]
    [InlineData("UI/Bad.xml", "<Object>\n<Icno/></Object>", "UI/Bad.xml(2,2): error TMP10: Icno is neither a component nor a part; did you mean Icon?")]
    [InlineData("UI/Bad.xml", "<Object>\n<Icon sprite=\"bleu\"/></Object>", "UI/Bad.xml(2,7): error TMP13: There is no Sprite UI/Icons:bleu; did you mean blue?")]
    [InlineData("UI/Bad.xml", "<Object>\n<Template src=\"UI/Bad\"/></Object>", "UI/Bad.xml(2,11): error TMP02: UI/Bad contains itself")]
    [InlineData("UI/Bad.xml", "<SpriteRenderer\n sortingLayerName=\"Flor\"/>", "UI/Bad.xml(2,2): error TMP12: There is no sorting layer Flor; did you mean Floor?")]
    [InlineData("UI/a.png", "PNG", "UI/a.png(1,1): error CNT04: The file is damaged: a isn't a picture in a supported format")]
    [InlineData("UI/a.wav", "RIFF", "UI/a.wav(1,1): error CNT04: The file is damaged: it is neither a WAV nor an Ogg file")]
    [InlineData("UI/a.sound", "<SoundRecipe\nvolume=\"1.5\"><tones><item/></tones></SoundRecipe>", "UI/a.sound(2,1): error SND03: The volume must be from 0 to 1")]
    [InlineData("UI/Icons.atlas/Hut.building", "<Building levels=\"2\">\n<Bix/></Building>", "UI/Icons.atlas/Hut.building(2,2): error BLD01: There is no part Bix; did you mean Box?")]
    public void Every_mistake_is_reported_once_with_a_helpful_message(string file, string text, string message)
    {
        Write(file, text);
        // The base files are valid, so comparing the whole list also proves that a mistake causes
        // no further reports.
        Assert.Equal([message], Build(out _).Select(m => m.ToString()));
    }

    /// <summary>The extensions differ as well, because some file systems can't hold two files whose names differ only in case.</summary>
    [Fact]
    public void Files_whose_names_differ_only_in_case_are_reported_as_duplicates()
    {
        Write("UI/star.svg", Square.Replace("COLOR", "#fff"));
        Write("UI/Star.png", "PNG");
        // Contains is used because the text PNG isn't a real picture and may be reported as well.
        Assert.Contains("UI/Star.png(1,1): error CNT02: UI/star.svg already produces UI/star.png. Rename one of the two files.", Build(out _).Select(m => m.ToString()));
    }

    /// <summary>The drawing library doesn't report these mistakes. It would omit the faulty shape, for example, or paint it black.</summary>
    [Theory]
    [InlineData("<path d='M0 0L4 4 5'/>", "The path's command L takes 2 numbers at a time, not 3")]
    [InlineData("<path d='M0 0L4 4x'/>", "There is no path command x")]
    [InlineData("<path d='M0 0L4 4z 1'/>", "The path is invalid from \"1\" on")]
    [InlineData("<path d='M.5-.5a1,1 0 01.5.5 1 1 0 1 0 2 2zm1e1 0h1v1'/>", null)]
    [InlineData("<polygon points='0,0 1,1 2'/>", "The attribute points must contain pairs of numbers")]
    [InlineData("<rect width='4' height='4' fill='gren'/>", "\"gren\" isn't a colour, such as #4a3548")]
    [InlineData("<rect width='4' height='4' style='fill:#12345;stroke:none'/>", "\"#12345\" isn't a colour, such as #4a3548")]
    [InlineData("<defs><linearGradient id='sky'/></defs><rect width='4' height='4' fill='url(#ski)' stroke='Teal'/>", "No element of the drawing has the id ski; did you mean sky?")]
    [InlineData("<rect width='4' height='for'/>", "height must be a number, not \"for\"")]
    [InlineData("<text>兵</text>", "Drawings can't contain text. Convert it to paths, or put a Label over the picture.")]
    [InlineData("<image href='cat.png'/>", "The picture cat.png is a separate file. Embed it in the drawing.")]
    [InlineData("<elipse rx='1' ry='1'/>", "There is no element elipse; did you mean ellipse?")]
    public void Mistakes_in_an_SVG_drawing_are_reported_with_their_line(string part, string? message)
    {
        // The tested part is on the second line, after a valid rectangle, so a mistake that is
        // placed at the start of the drawing would fail.
        Write("UI/a.svg", $"<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'>\n<rect width='8' height='8'/>{part}</svg>");
        var mistakes = Build(out _).Select(m => (m.Place.Line, m.Text));
        // Null marks a valid drawing. That path is written as tightly as SVG allows: in "01.5.5"
        // the arc's two flags 0 and 1 are followed by the numbers .5 and .5, and "1e1" is 10.
        Assert.Equal(message == null ? [] : [(2, message)], mistakes);
    }

    [Fact]
    public void Drawings_without_a_size_or_with_unknown_sprite_fields_are_reported()
    {
        Write("UI/a.svg", "<svg xmlns='http://www.w3.org/2000/svg' data-pivto='0,0'><rect width='8' height='8'/></svg>");
        // Both mistakes must come from one build, so checking may not stop at the missing size.
        Assert.Equal(["A drawing needs the attributes width and height, or viewBox", "Sprites have no attribute data-pivto; did you mean data-pivot?"], Build(out _).Select(m => m.Text));
    }

    [Fact]
    public void Animators_are_checked_against_the_templates_that_use_them()
    {
        // The icon starts as red and the state switches it to blue after 0.1 seconds. Three steps
        // of 0.1 seconds go well past that moment.
        const string animator = "<Animator>\n<state name=\"A\">\n<move at=\"Icon\" sprite=\"0.1:UI/Icons:blue\"/>\n</state>\n</Animator>";
        Write("UI/Lamp.animator.xml", animator);
        Write("UI/Lamp.xml", "<Object>\n<_Animator plan=\"UI/Lamp\"/><Icon/>\n</Object>");
        Assert.Empty(Build(out _));
        using (var world = new World())
        {
            var store = world.Module<AssetStore>();
            store.AddPacksFromFolder(PacksFolder);
            var lamp = Scene.Instantiate(store.Load<Template>("UI/Lamp")!);
            for (var i = 0; i < 3; i++)
                world.Step(0.1f);
            Assert.Equal("blue", lamp.GetComponentInChildren<SpriteRenderer>()!.Sprite!.Name);
        }

        // The replacement adds a move of an object that UI/Lamp doesn't have and a call of an
        // unknown method. Both can be judged only with the template, yet they are reported in the
        // animator's file.
        Write("UI/Lamp.animator.xml", animator.Replace("blue", "green").Replace("</state>", "<move at=\"Bulb\" pos=\"0,0\"/>\n<call method=\"Shine\"/>\n</state>"));
        // The cut at the last ": " works only as long as the texts of these mistakes don't contain
        // that sequence themselves.
        Assert.Equal(
            ["UI/Lamp.animator.xml(3,17): error TMP13", "UI/Lamp.animator.xml(4,17): error ANM10", "UI/Lamp.animator.xml(5,2): error ANM12"],
            Build(out _).Select(m => m.ToString()[..m.ToString().LastIndexOf(": ", StringComparison.Ordinal)]));
    }

    [Fact]
    public void Pictures_never_overlap_on_their_pages()
    {
        // The fixed seed gives the same sizes in each run of the test, so a failure can be
        // repeated.
        var random = new Random(3);
        var packer = new PagePacker(128);
        var placed = new List<(int Page, int X, int Y, int Width, int Height)>();
        for (var i = 0; i < 200; i++)
        {
            // The upper limit is exclusive, so sides are 1 to 59 pixels. At about 30 by 30 on
            // average, 200 pictures need far more than one page of 128 by 128.
            var (width, height) = (random.Next(1, 60), random.Next(1, 60));
            var (page, x, y) = packer.Place(width, height);
            Assert.True(x >= 0 && y >= 0 && x + width <= 128 && y + height <= 128);
            // Two pictures overlap only if they share a page and their ranges cross on both axes.
            // The comparisons are strict, so one that ends at 10 and one that starts at 10 may
            // touch.
            Assert.DoesNotContain(placed, p => p.Page == page && x < p.X + p.Width && p.X < x + width && y < p.Y + p.Height && p.Y < y + height);
            placed.Add((page, x, y, width, height));
        }
    }

    /// <summary>
    /// Mistakes are returned and not thrown. The number of executed jobs is read after the build
    /// and shows how much the cache saved.
    /// </summary>
    private IReadOnlyList<ContentMistake> Build(out int built)
    {
        var builder = new ContentBuilder(Path.Combine(folder, "content"), PacksFolder, Path.Combine(folder, "cache"));
        var mistakes = builder.Build();
        built = builder.ExecutedJobCount;
        return mistakes;
    }

    /// <summary>
    /// The path is relative to the content folder. Missing folders are created and an existing file
    /// is replaced, which is how tests change a source between two builds.
    /// </summary>
    private void Write(string path, string text)
    {
        var file = Path.Combine(folder, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
