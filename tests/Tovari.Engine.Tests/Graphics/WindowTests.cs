/*
 * Opens real windows and checks what reaches the screen, the clipboard and the X server. A typical
 * test creates a world, then a GameWindow for it, adds objects, steps the window and compares
 * pixels of a captured picture. Because of the reverse order of disposal, the window closes before
 * its world. The shared collection keeps these tests from running in parallel with each other,
 * which matters because focus, clipboard and the current world are shared state. Tests that talk
 * to the X server use the connection that SDL has opened.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;

namespace Tovari.Engine.Tests;

[Trait("Needs", "Window")]
[Collection("Window")]
public unsafe partial class WindowTests
{
    [WindowFact]
    public void Field_scene_draws_trees_in_front_and_clips_rows_at_the_panel()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Field");
        var scene = new FieldScene();
        window.Step();
        // With this variable set, the picture is also saved to that folder, for people to look at.
        // The assertions don't depend on it.
        if (Environment.GetEnvironmentVariable("TOVARI_PICTURES") is { } folder)
            window.Capture(Path.Combine(folder, "field.png"));

        var picture = window.Capture();
        // On Linux, ./test runs the tests on a virtual screen of this size.
        Assert.Equal(OperatingSystem.IsLinux() ? (1280, 720) : (Screen.Width, Screen.Height), (picture.Width, picture.Height));
        // A point near the lower left corner shows the bare background. The same colour serves
        // below to tell whether a row was clipped.
        Assert.Equal((26, 26, 51), At(picture, 5, 5));

        // The crown of the middle tree covers the diamond-shaped sprite behind it.
        var crown = scene.Camera.WorldToScreen(scene.MiddleTreetopPoint);
        AssertNear((153, 166, 77), At(picture, crown.X, crown.Y), "crown");

        // Just inside the panel's corner a row is visible, just outside only the background.
        var (inside, outside) = (scene.Camera.WorldToScreen(scene.GetPanelPoint(0.95f)), scene.Camera.WorldToScreen(scene.GetPanelPoint(1.05f)));
        Assert.NotEqual((26, 26, 51), At(picture, inside.X, inside.Y));
        Assert.Equal((26, 26, 51), At(picture, outside.X, outside.Y));
    }

    [WindowFact]
    public void Graphics_device_information_is_available_after_opening_a_window()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Facts", 64, 64);
        Assert.StartsWith("OpenGL ", Device.Graphics.Api);
        Assert.NotEmpty(Device.Graphics.Device);
        Assert.InRange(Device.Graphics.ShaderLevel, 33, 99);
    }

    /// <summary>On Windows, the timer that measures frames continues during sleep. Without a check, the next frame would last for hours.</summary>
    [WindowFact]
    public void Time_during_system_sleep_is_not_added_to_the_next_frame()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Asleep", 64, 64);
        window.Step();
        // Moving the end of the last frame back by eight hours looks to the next Step like a sleep
        // of that length.
        world.Clock.LastFrameEnd -= TimeSpan.FromHours(8);
        window.Step();
        // The whole gap is dropped, not shortened to some maximum.
        Assert.Equal(0, Time.RealDelta);
    }

    [WindowFact(needsX11: true)]
    public void An_X11_error_about_an_unknown_window_does_not_end_the_game()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Asked", 64, 64);
        var (display, _) = GetX11DisplayAndWindow();
        // The server answers a request for a window that doesn't exist with an error, and Xlib's
        // default handler for such errors exits the process.
        XMapWindow(display, 1);
        // Xlib buffers requests and errors arrive later. Waiting here makes sure that the error is
        // handled within the test and not after it has passed.
        XSync(display, 0);
        Assert.True(window.Step());
    }

    [WindowFact]
    public void Copying_the_same_text_again_immediately_does_not_overwrite_another_programs_clipboard()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Copying", 64, 64);
        Input.ClipboardText = "みらい";
        // Calling SDL directly bypasses Input, as a copy in another program would.
        SDL3.SDL_SetClipboardText("theirs");

        Input.ClipboardText = "みらい";
        Assert.Equal("theirs", Input.ClipboardText);
        // A different text must still get through, so only the repetition is ignored.
        Input.ClipboardText = "あした";
        Assert.Equal("あした", Input.ClipboardText);
    }

    [WindowFact(needsX11: true)]
    public void Text_being_composed_is_committed_when_another_window_gets_the_focus()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Writing", 64, 64);
        var input = new SceneObject("Field").AddComponent<TextInput>();
        input.Focus();
        // Locks the X server until the text has been composed, because tests in other processes open windows on the same display, and each new window
        // takes the keyboard focus.
        var (display, own) = GetX11DisplayAndWindow();
        XGrabServer(display);
        // While the server is grabbed, it serves only the connection that grabbed it. This is
        // SDL's own connection, so the window can still step and receive the focus.
        XSetInputFocus(display, own, 0, 0);
        for (var i = 0; i < 5; i++)
            window.Step();
        // Sets the unfinished text directly, so no input method has to be installed.
        world.Module<InputDevices>().Composition = "みら";
        window.Step();
        // The sync sends the buffered release at once and waits until the server has processed it.
        // Until then, other programs on the display are stuck.
        XUngrabServer(display);
        XSync(display, 0);
        // As long as the window keeps the focus, the composed text must not reach the field.
        Assert.Equal("", input.Text);

        using var otherWorld = new World();
        using var other = new GameWindow(otherWorld, "Elsewhere", 64, 64);
        // Input is static and the test goes on with the first window, so the first world has to be
        // current again.
        World.SetCurrent(world);
        // The loss of focus arrives as an event at an unknown time. The loop ends as soon as the
        // text is committed and gives up after 50 frames.
        for (var i = 0; i < 50 && input.Text == ""; i++)
            window.Step();
        Assert.Equal(("みら", ""), (input.Text, Input.Composition));
    }

    /// <summary>
    /// Shaders scale the tint differently: 0.25 leaves the red of 200 unchanged with Foliage but
    /// halves it with Transparent Colored UI. Flat shows the tint without the texture, 0.5 × 255 ≈
    /// 128. An unknown shader name must look like Sprites/Default. The gray of 123 matches 0.299 ×
    /// 200 + 0.587 × 100 + 0.114 × 40.
    /// </summary>
    [WindowFact]
    public void Every_shader_draws_and_tints_textures_as_expected()
    {
        (string Shader, float Tint, (int, int, int) Expected)[] cases =
        [
            ("Sprites/Default", 1, (200, 100, 40)),
            ("Sprites/Flat", 0.5f, (128, 128, 128)),
            ("Sprites/No such shader", 1, (200, 100, 40)),
            ("Sprites/Mip Bias Color", 0.5f, (200, 100, 40)),
            ("Sprites/Mip Bias Color Snow", 0.5f, (200, 100, 40)),
            ("Sprites/Mip Bias Color Foliage", 0.25f, (200, 100, 40)),
            ("Sprites/SeparateAlpha Mip Bias Color", 0.5f, (100, 50, 20)),
            ("Sprites/SeparateAlpha Mip Bias Color By UnderClear", 0.5f, (50, 25, 10)),
            ("Unlit/Transparent Colored", 1, (200, 100, 40)),
            ("Unlit/Transparent Colored UI", 0.25f, (100, 50, 20)),
            ("Unlit/Transparent Colored UI Text", 1, (200, 100, 40)),
            ("Unlit/Transparent Colored UI Grayscale", 0.5f, (123, 123, 123)),
            ("Unlit/Vokmire PerRenderer", 0.5f, (200, 100, 40)),
        ];
        using var world = new World();
        // Each of the 13 cases gets a cell of 32 × 32 pixels, so the window is 416 wide.
        using var window = new GameWindow(world, "Shaders", cases.Length * 32, 32);
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        // Half the height of the window in pixels, so one unit equals one pixel.
        camera.Size = 16;
        // The mask's red of 128 is about half of 255, which halves the result in the SeparateAlpha
        // cases.
        var (color, mask) = (CreateTexture(200, 100, 40), CreateTexture(128, 0, 0));
        for (var i = 0; i < cases.Length; i++)
        {
            var sprite = new SceneObject(cases[i].Shader).AddComponent<SpriteRenderer>();
            // 8 pixels at 0.5 pixels per unit make 16 units, so sprites don't reach into the
            // neighbouring cells.
            sprite.Sprite = new Sprite("Plain", color, 0, 0, 8, 8) { PixelsPerUnit = 0.5f };
            // World x is 0 in the middle of the window. The first sprite is at 16 - 208 = -192,
            // which is pixel 16, the centre of its cell.
            sprite.Transform.Position = new Vector3(i * 32 + 16 - cases.Length * 16, 0, 0);
            sprite.Color = new Color(cases[i].Tint, cases[i].Tint, cases[i].Tint);
            sprite.Material = new Material(cases[i].Shader);
            sprite.Material.SetTexture("_AlphaTex", mask);
            // Only for the shader that fades sprites in from their lower edge: makes the sprite half transparent in its middle.
            sprite.Material.SetFloat("_AlphaStart", -1.5f);
            // At half the height, (0.5 + 1.5) / (2.5 + 1.5) = 0.5. Together with the mask, the red
            // of 200 becomes 50.
            sprite.Material.SetFloat("_AlphaEnd", 2.5f);
        }
        // No Step comes before this, so the capture itself has to draw the scene.
        var picture = window.Capture();
        for (var i = 0; i < cases.Length; i++)
            AssertNear(cases[i].Expected, At(picture, i * 32 + 16, 16), cases[i].Shader);
    }

    /// <summary>
    /// The first camera draws the source into the target, and the second shows the target in the
    /// window. Depth -1 puts the first camera ahead, and the separate layers keep each camera from
    /// seeing the other's sprite. Both views are 8 units high, like the sprites, so each sprite
    /// fills its view.
    /// </summary>
    [WindowFact]
    public void Changed_texture_rows_are_uploaded_and_camera_targets_are_drawn_upright()
    {
        using var world = new World();
        using var window = new GameWindow(world, "Textures", 64, 64);
        var source = CreateTexture(0, 0, 0);
        var target = new Texture("Target", 32, 32);
        Show(source, layer: 1);
        Show(target, layer: 0);
        var first = new SceneObject("First").AddComponent<Camera>();
        (first.Depth, first.Size, first.LayerMask, first.Target) = (-1, 4, RenderLayers.MaskOf(1), target);
        var second = new SceneObject("Second").AddComponent<Camera>();
        (second.Size, second.LayerMask) = (4, RenderLayers.MaskOf(0));
        // Uploads the black texture completely, so that afterwards only the changed rows are new.
        window.Step();

        // The upper half turns red.
        for (var i = 0; i < source.Pixels.Length / 2; i += 4)
            source.Pixels[i] = 255;
        // Half of the 256 bytes are 128, which is 4 rows of 8 pixels with 4 bytes each.
        source.MarkAsChanged(0, 4);
        var picture = window.Capture();
        // If the target were drawn upside down, red would appear at the lower point instead.
        AssertNear((255, 0, 0), At(picture, 32, 56), "above");
        AssertNear((0, 0, 0), At(picture, 32, 8), "below");

        // A sprite whose texture was destroyed isn't drawn, not even as a white box.
        first.ClearColor = new Color(0, 0, 1);
        // With its only sprite gone, the first camera leaves nothing but its blue clear colour in
        // the target.
        Scene.Destroy(source);
        window.Step();
        AssertNear((0, 0, 255), At(window.Capture(), 32, 8), "destroyed");
    }

    /// <summary>Returns the connection to the X server and the window of the current OpenGL context.</summary>
    private static (nint Display, nuint Window) GetX11DisplayAndWindow()
    {
        // Relies on a window whose OpenGL context is current on this thread, so call it right
        // after opening the window. A missing property gives 0.
        var properties = SDL3.SDL_GetWindowProperties(SDL3.SDL_GL_GetCurrentWindow());
        return (SDL3.SDL_GetPointerProperty(properties, SDL3.SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0),
            (nuint)SDL3.SDL_GetNumberProperty(properties, SDL3.SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0));
    }

    /// <summary>
    /// The library is looked up at the first call, so the class also loads on systems without it,
    /// where the tests that need it are skipped.
    /// </summary>
    [LibraryImport("libX11.so.6")]
    private static partial int XGrabServer(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XUngrabServer(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetInputFocus(nint display, nuint window, int revertTo, nuint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XMapWindow(nint display, nuint window);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int discard);

    private static void Show(Texture texture, int layer)
    {
        var sprite = new SceneObject(texture.Name) { Layer = layer }.AddComponent<SpriteRenderer>();
        sprite.Sprite = new Sprite(texture.Name, texture, 0, 0, texture.Width, texture.Height);
        // An explicit size makes textures of 8 and 32 pixels equally large on screen.
        sprite.Size = new Vector2(8, 8);
    }

    private static Texture CreateTexture(byte red, byte green, byte blue)
        => new("Plain", 8, 8, [.. Enumerable.Range(0, 64).SelectMany(_ => new[] { red, green, blue, (byte)255 })]);

    private static void AssertNear((int R, int G, int B) expected, (int R, int G, int B) actual, string where)
    {
        // Adds up the differences of the three channels, because blending and rounding vary
        // slightly. For example, 200 × 128 / 255 is 100.4 and not 100. Being off by 2 in each
        // channel still passes.
        var distance = Math.Abs(expected.R - actual.R) + Math.Abs(expected.G - actual.G) + Math.Abs(expected.B - actual.B);
        Assert.True(distance <= 6, $"{where}: {expected} expected, {actual} found");
    }

    /// <summary>Returns the colour of a pixel. Like screen positions, x and y start at the bottom left.</summary>
    private static (int R, int G, int B) At(Texture picture, float x, float y)
    {
        // Pixel rows are stored from the top, so y is flipped: with a height of 64, y = 56 is row
        // 7. Each pixel takes 4 bytes, and fractions of x and y are cut off.
        var at = ((picture.Height - 1 - (int)y) * picture.Width + (int)x) * 4;
        return (picture.Pixels[at], picture.Pixels[at + 1], picture.Pixels[at + 2]);
    }
}
