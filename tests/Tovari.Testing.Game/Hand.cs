using System.Numerics;
using SDL;
using static SDL.SDL_EventType;

namespace Tovari;

/// <summary>An input device. The system reports a pen as a finger and as a mouse, and two fingers on a touchpad as a wheel.</summary>
public enum PointingDevice
{
    Mouse,
    Finger,
    Pen,
    Touchpad,
}

/// <summary>
/// Simulates taps, drags and other gestures of the player. Movements depend on the time and not on frames, so that they are the same at every
/// frame rate and during a long frame. The input is passed on as SDL events, like the input of a real window. Positions are in pixels from the
/// bottom left.
/// </summary>
/// <param name="step">Runs a frame. The argument is the time since the previous frame, in seconds.</param>
public sealed class Hand(World world, Action<float> step)
{
    /// <summary>Time between two events of a movement, in seconds.</summary>
    private const float ReportTime = 0.008f;

    private const float TapTime = 0.07f;
    private const float NotchTime = 0.05f;

    /// <summary>Time between the end of a drag and its release, in seconds, so that the dragged object doesn't keep moving.</summary>
    private const float CarefulTime = 0.15f;

    private const int PartsOfSwipe = 25;

    private readonly WindowInput window = new(world.Module<InputDevices>());
    private readonly Random dice = new(5);
    private Vector2 place;
    private double now;
    private double lastFrame;
    private (double At, float Seconds) stall = (-1, 0);

    public PointingDevice Device { get; set; }

    public bool Trembles { get; set; }

    /// <summary>Distance that a trembling finger drifts during a tap or a hold, in pixels.</summary>
    public float Stray { get; set; } = 6;

    /// <summary>Time between two frames, in seconds.</summary>
    public float FrameTime { get; set; } = 0.02f;

    private Vector2 Tremor => Trembles ? new Vector2(dice.Next(-2, 3), dice.Next(-2, 3)) : Vector2.Zero;

    private double NextFrame => lastFrame + FrameTime + (stall.At >= lastFrame && stall.At < lastFrame + FrameTime ? stall.Seconds : 0);

    /// <summary>Makes a frame take longer by the given time, in seconds. The input continues meanwhile.</summary>
    /// <param name="after">Time until the delay begins, in seconds.</param>
    public void Stall(float seconds, float after = 0) => stall = (now + after, seconds);

    /// <summary>Lets the given time pass, in seconds, and runs the frames that are due.</summary>
    public void Rest(float seconds)
    {
        now += seconds;
        while (NextFrame is var frame && now > frame - 1e-6)
        {
            step((float)(frame - lastFrame));
            lastFrame = frame;
        }
    }

    /// <param name="pause">Time between two taps, in seconds.</param>
    public void Tap(Vector2 at, int times = 1, float pause = 0.12f)
    {
        for (var i = 0; i < times; i++)
        {
            Rest(i == 0 ? 0 : pause);
            Touch(at, TapTime);
        }
        BeHeard();
    }

    public void Hold(Vector2 at, float seconds)
    {
        Touch(at, seconds);
        BeHeard();
    }

    public void Pull(Vector2 from, Vector2 to, float seconds = 0.3f)
    {
        Press(from);
        Move(to, seconds);
        Stay(CarefulTime);
        Lift();
        BeHeard();
    }

    /// <summary>Drags, and releases while the finger is still moving.</summary>
    /// <param name="rest">Time between the press and the movement, in seconds.</param>
    public void Flick(Vector2 from, Vector2 to, float seconds = 0.08f, float rest = 0)
    {
        Press(from);
        Rest(rest);
        Move(to, seconds);
        Lift();
        BeHeard();
    }

    /// <summary>Moves two fingers apart or together. The distances are measured from the middle, in pixels.</summary>
    public void Pinch(Vector2 middle, float from, float to, float seconds = 0.4f)
    {
        UseBoth(SDL_EVENT_FINGER_DOWN, from);
        Reach(seconds, part => UseBoth(SDL_EVENT_FINGER_MOTION, float.Lerp(from, to, part)));
        UseBoth(SDL_EVENT_FINGER_UP, to);
        BeHeard();

        void UseBoth(SDL_EventType type, float way)
        {
            UseFinger(type, 0, middle - new Vector2(way, 0) + Tremor);
            UseFinger(type, 1, middle + new Vector2(way, 0) + Tremor);
        }
    }

    /// <param name="notches">Positive to turn the wheel away from the player. A touchpad reports a swipe with many small steps instead.</param>
    public void Wheel(Vector2 at, int notches)
    {
        place = at;
        UseMouse(SDL_EVENT_MOUSE_MOTION, at);
        var (parts, pause) = Device == PointingDevice.Touchpad ? (PartsOfSwipe, ReportTime) : (Math.Abs(notches), NotchTime);
        for (var i = 0; i < parts; i++)
        {
            Rest(pause);
            window.Take(new SDL_Event { wheel = new() { type = SDL_EVENT_MOUSE_WHEEL, y = (float)notches / parts } });
        }
        BeHeard();
    }

    /// <summary>Moves the pointer to the position first, unless the device is a finger.</summary>
    public void Press(Vector2 at)
    {
        if (Device != PointingDevice.Finger && place != at)
        {
            UseMouse(SDL_EVENT_MOUSE_MOTION, at);
            Rest(ReportTime);
        }
        place = at;
        Use(SDL_EVENT_FINGER_DOWN, SDL_EVENT_MOUSE_BUTTON_DOWN);
    }

    public void Move(Vector2 to, float seconds)
    {
        var from = place;
        Reach(seconds, part =>
        {
            place = Vector2.Lerp(from, to, part) + Tremor;
            Use(SDL_EVENT_FINGER_MOTION, SDL_EVENT_MOUSE_MOTION);
        });
    }

    public void Lift() => Use(SDL_EVENT_FINGER_UP, SDL_EVENT_MOUSE_BUTTON_UP);

    /// <summary>Runs two frames: the game receives the last event in the first one, and shows the result in the second one.</summary>
    private void BeHeard() => Rest((float)(NextFrame - now) + FrameTime);

    private void Touch(Vector2 at, float seconds)
    {
        Press(at);
        Stay(seconds);
        Lift();
    }

    private void Stay(float seconds)
    {
        if (!Trembles)
        {
            Rest(seconds);
            return;
        }
        var (sin, cos) = MathF.SinCos(dice.NextSingle() * MathF.Tau);
        Move(place + Stray * new Vector2(cos, sin), seconds);
    }

    /// <summary>Calls a function at regular intervals with the progress of a movement, from 0 to 1.</summary>
    private void Reach(float seconds, Action<float> tell)
    {
        var reports = Math.Max(1, (int)(seconds / ReportTime));
        for (var i = 1; i <= reports; i++)
        {
            Rest(seconds / reports);
            tell((float)i / reports);
        }
    }

    private void Use(SDL_EventType asFinger, SDL_EventType asMouse)
    {
        if (Device is PointingDevice.Finger or PointingDevice.Pen)
            UseFinger(asFinger, 0, place);
        if (Device != PointingDevice.Finger)
            UseMouse(asMouse, place);
    }

    private void UseFinger(SDL_EventType type, int finger, Vector2 at) => window.Take(new SDL_Event
    {
        tfinger = new()
        {
            type = type,
            touchID = Device == PointingDevice.Pen ? SDL3.SDL_PEN_TOUCHID : default,
            fingerID = (SDL_FingerID)(ulong)finger,
            x = at.X / Screen.Width,
            y = 1 - at.Y / Screen.Height,
        },
    });

    private void UseMouse(SDL_EventType type, Vector2 at)
    {
        var (x, y) = (at.X, Screen.Height - at.Y);
        window.Take(type == SDL_EVENT_MOUSE_MOTION
            ? new SDL_Event { motion = new() { type = type, x = x, y = y } }
            : new SDL_Event { button = new() { type = type, button = 1, down = type == SDL_EVENT_MOUSE_BUTTON_DOWN, x = x, y = y } });
    }
}
