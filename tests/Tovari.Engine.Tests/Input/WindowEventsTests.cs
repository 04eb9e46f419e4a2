using SDL;
using static SDL.SDL3;

namespace Tovari.Engine.Tests;

/// <summary>Tests the events of the window while the player types with an input method, such as one for Japanese.</summary>
[Trait("Needs", "Window")]
[Collection("Window")]
public sealed unsafe class WindowEventsTests : IDisposable
{
    private readonly World world = new();
    private readonly SlowInputMethod inputMethod = new();
    private readonly WindowEvents events;

    public WindowEventsTests()
    {
        Display.Connect();
        SDL_FlushEvents(SDL_EventType.SDL_EVENT_FIRST, SDL_EventType.SDL_EVENT_LAST);
        events = new WindowEvents(inputMethod, world.Module<InputDevices>()) { IsTypingWithInputMethod = true, InputMethodTimeout = TimeSpan.MaxValue };
    }

    public void Dispose() => world.Dispose();

    [WindowFact]
    public void Events_after_a_key_wait_for_the_input_method_in_order()
    {
        Press(SDL_Keycode.SDLK_RETURN);
        Push(new SDL_Event { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN } });
        Assert.Empty(ReadEvents());
        Assert.Empty(ReadEvents());
        inputMethod.KeyResult.SetResult(false);
        Assert.Equal([SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN], ReadEvents());
    }

    [WindowFact]
    public void Only_keys_that_the_input_method_does_not_consume_reach_the_game()
    {
        Press(SDL_Keycode.SDLK_K);
        Push(new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_TEXT_INPUT });
        Press(SDL_Keycode.SDLK_1);
        Push(new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_TEXT_INPUT });
        Assert.Empty(ReadEvents());
        inputMethod.KeyResult.SetResult(true);
        inputMethod.KeyResult = new();
        Assert.Empty(ReadEvents());
        inputMethod.KeyResult.SetResult(false);
        Assert.Equal([SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_EventType.SDL_EVENT_TEXT_INPUT], ReadEvents());
    }

    [WindowFact]
    public void Keys_and_composed_text_are_kept_if_the_input_method_never_answers()
    {
        world.Module<InputDevices>().Composition = "城";
        Press(SDL_Keycode.SDLK_A);
        Press(SDL_Keycode.SDLK_B);
        Assert.Empty(ReadEvents());
        events.InputMethodTimeout = TimeSpan.Zero;
        Assert.Equal([SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_EventType.SDL_EVENT_KEY_DOWN], ReadEvents());
        world.Step();
        Assert.Equal([new KeyboardInput("城")], Input.KeyboardInputs);
    }

    [WindowFact]
    public void Composed_text_survives_if_the_input_method_clears_it_on_focus_loss()
    {
        world.Module<InputDevices>().Composition = "城";
        inputMethod.ChangesToApply = static devices => devices.Composition = "";
        Push(new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } });
        Assert.Empty(ReadEvents());
        world.Step();
        Assert.Equal([new KeyboardInput("城")], Input.KeyboardInputs);
    }

    // The raw code can be any number except 0: keys without a code aren't passed to the input method.
    private static void Press(SDL_Keycode key) => Push(new SDL_Event { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, raw = 38, down = true } });

    private static void Push(SDL_Event it) => SDL_PushEvent(&it);

    /// <summary>Returns the types of the events that the game receives in one frame: pressed keys, entered text and pressed mouse buttons.</summary>
    private List<SDL_EventType> ReadEvents()
    {
        var all = new List<SDL_EventType>();
        SDL_Event it;
        while (events.TryRead(&it))
        {
            if (it.Type is SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_TEXT_INPUT or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN)
                all.Add(it.Type);
        }
        return all;
    }

    private sealed class SlowInputMethod : IInputMethod
    {
        /// <summary>The answer to each key: true if the input method uses the key and the game must ignore it.</summary>
        public TaskCompletionSource<bool> KeyResult { get; set; } = new();

        /// <summary>Simulates new text or a changed composition that the input method passes to the game.</summary>
        public Action<InputDevices> ChangesToApply { get; set; } = static _ => { };

        public void EnterField()
        {
        }

        public void LeaveField()
        {
        }

        public Task<bool> ProcessKey(in SDL_KeyboardEvent key) => KeyResult.Task;

        public void ApplyChanges(InputDevices devices) => ChangesToApply(devices);
    }
}
