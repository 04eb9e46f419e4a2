using System.Numerics;
using SDL;
using static SDL.SDL_EventType;

namespace Tovari;

/// <summary>An input device. SDL reports a pen as a finger and as a mouse, and a swipe of two fingers on a touchpad as a wheel.</summary>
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
/// <param name="runFrame">Runs a frame. The argument is the time since the previous frame, in seconds.</param>
public sealed class InputSimulator(World world, Action<float> runFrame)
{
    /// <summary>Approximate time between two events of a movement, in seconds.</summary>
    private const float EventInterval = 0.008f;

    private const float TapTime = 0.07f;

    /// <summary>Time between two notches of the mouse wheel, in seconds.</summary>
    private const float NotchInterval = 0.05f;

    /// <summary>Pause before the release at the end of a drag, in seconds. It reduces how far the camera or a list moves on afterwards.</summary>
    private const float DelayBeforeRelease = 0.15f;

    private const int EventsPerSwipe = 25;

    private readonly WindowInput windowInput = new(world.Module<InputDevices>());
    private readonly Random random = new(5);
    private Vector2 position;
    private double now;
    private double lastFrameTime;

    /// <summary>The delay of a single frame: when it occurs (−1 for never) and how long it lasts, in seconds.</summary>
    private (double At, float Seconds) frameDelay = (-1, 0);

    public PointingDevice Device { get; set; }

    /// <summary>Whether fingers and pointers shake while they move, and drift before the release.</summary>
    public bool Trembles { get; set; }

    /// <summary>Distance of each drift if <see cref="Trembles"/> is true, in pixels.</summary>
    public float DriftDistance { get; set; } = 6;

    /// <summary>Time between two frames, in seconds.</summary>
    public float FrameInterval { get; set; } = 0.02f;

    private Vector2 TremorOffset => Trembles ? new Vector2(random.Next(-2, 3), random.Next(-2, 3)) : Vector2.Zero;

    /// <summary>Time at which the next frame runs. A delay that begins before the regular time postpones it.</summary>
    private double NextFrameTime => lastFrameTime + FrameInterval + (frameDelay.At >= lastFrameTime && frameDelay.At < lastFrameTime + FrameInterval ? frameDelay.Seconds : 0);

    /// <summary>Makes a frame take longer by the given time, in seconds. The input continues meanwhile.</summary>
    /// <param name="after">Time until the delay begins, in seconds.</param>
    public void DelayFrame(float seconds, float after = 0) => frameDelay = (now + after, seconds);

    /// <summary>Lets the given time pass, in seconds, and runs the frames that are due.</summary>
    public void Wait(float seconds)
    {
        now += seconds;
        while (NextFrameTime is var frame && now > frame - 1e-6)
        {
            runFrame((float)(frame - lastFrameTime));
            lastFrameTime = frame;
        }
    }

    /// <param name="pause">Time between two taps, in seconds.</param>
    public void Tap(Vector2 at, int times = 1, float pause = 0.12f)
    {
        for (var i = 0; i < times; i++)
        {
            Wait(i == 0 ? 0 : pause);
            PressAndRelease(at, TapTime);
        }
        RunTwoFrames();
    }

    public void Hold(Vector2 at, float seconds)
    {
        PressAndRelease(at, seconds);
        RunTwoFrames();
    }

    public void Drag(Vector2 from, Vector2 to, float seconds = 0.3f)
    {
        Press(from);
        Move(to, seconds);
        KeepPressed(DelayBeforeRelease);
        Release();
        RunTwoFrames();
    }

    /// <summary>Drags, and releases while the finger is still moving.</summary>
    /// <param name="delayBeforeMovement">Time between the press and the movement, in seconds.</param>
    public void Flick(Vector2 from, Vector2 to, float seconds = 0.08f, float delayBeforeMovement = 0)
    {
        Press(from);
        Wait(delayBeforeMovement);
        Move(to, seconds);
        Release();
        RunTwoFrames();
    }

    /// <summary>Moves two fingers apart or together. The distances are measured from the middle, in pixels.</summary>
    public void Pinch(Vector2 middle, float from, float to, float seconds = 0.4f)
    {
        SendFingerEvents(SDL_EVENT_FINGER_DOWN, from);
        ReportProgress(seconds, part => SendFingerEvents(SDL_EVENT_FINGER_MOTION, float.Lerp(from, to, part)));
        SendFingerEvents(SDL_EVENT_FINGER_UP, to);
        RunTwoFrames();

        void SendFingerEvents(SDL_EventType type, float distance)
        {
            for (var finger = 0; finger < 2; finger++)
            {
                // As in Press, the tremor begins after the touch, so that the caller knows what the fingers touch.
                var tremor = type == SDL_EVENT_FINGER_DOWN ? Vector2.Zero : TremorOffset;
                SendFingerEvent(type, finger, middle + new Vector2(finger == 0 ? -distance : distance, 0) + tremor);
            }
        }
    }

    /// <param name="notches">Positive to turn the wheel away from the player. A touchpad reports a swipe with many small steps instead.</param>
    public void Scroll(Vector2 at, int notches)
    {
        position = at;
        SendMouseEvent(SDL_EVENT_MOUSE_MOTION, at);
        var (eventCount, pause) = Device == PointingDevice.Touchpad ? (EventsPerSwipe, EventInterval) : (Math.Abs(notches), NotchInterval);
        for (var i = 0; i < eventCount; i++)
        {
            Wait(pause);
            windowInput.Process(new SDL_Event { wheel = new() { type = SDL_EVENT_MOUSE_WHEEL, y = (float)notches / eventCount } });
        }
        RunTwoFrames();
    }

    /// <summary>Moves the pointer to the position first, unless the device is a finger.</summary>
    public void Press(Vector2 at)
    {
        if (Device != PointingDevice.Finger && position != at)
        {
            SendMouseEvent(SDL_EVENT_MOUSE_MOTION, at);
            Wait(EventInterval);
        }
        position = at;
        SendEvent(SDL_EVENT_FINGER_DOWN, SDL_EVENT_MOUSE_BUTTON_DOWN);
    }

    public void Move(Vector2 to, float seconds)
    {
        var from = position;
        ReportProgress(seconds, part =>
        {
            position = Vector2.Lerp(from, to, part) + TremorOffset;
            SendEvent(SDL_EVENT_FINGER_MOTION, SDL_EVENT_MOUSE_MOTION);
        });
    }

    public void Release() => SendEvent(SDL_EVENT_FINGER_UP, SDL_EVENT_MOUSE_BUTTON_UP);

    /// <summary>Runs two frames, because a press that is shorter than a frame begins in the first one and ends in the second one.</summary>
    private void RunTwoFrames() => Wait((float)(NextFrameTime - now) + FrameInterval);

    private void PressAndRelease(Vector2 at, float seconds)
    {
        Press(at);
        KeepPressed(seconds);
        Release();
    }

    private void KeepPressed(float seconds)
    {
        if (!Trembles)
        {
            Wait(seconds);
            return;
        }
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        Move(position + DriftDistance * new Vector2(cos, sin), seconds);
    }

    /// <summary>Calls a function at regular intervals with the progress of a movement, from 0 to 1.</summary>
    private void ReportProgress(float seconds, Action<float> report)
    {
        var eventCount = Math.Max(1, (int)(seconds / EventInterval));
        for (var i = 1; i <= eventCount; i++)
        {
            Wait(seconds / eventCount);
            report((float)i / eventCount);
        }
    }

    private void SendEvent(SDL_EventType fingerEvent, SDL_EventType mouseEvent)
    {
        if (Device is PointingDevice.Finger or PointingDevice.Pen)
            SendFingerEvent(fingerEvent, 0, position);
        if (Device != PointingDevice.Finger)
            SendMouseEvent(mouseEvent, position);
    }

    private void SendFingerEvent(SDL_EventType type, int finger, Vector2 at) => windowInput.Process(new SDL_Event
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

    private void SendMouseEvent(SDL_EventType type, Vector2 at)
    {
        var (x, y) = (at.X, Screen.Height - at.Y);
        windowInput.Process(type == SDL_EVENT_MOUSE_MOTION
            ? new SDL_Event { motion = new() { type = type, x = x, y = y } }
            : new SDL_Event { button = new() { type = type, button = 1, down = type == SDL_EVENT_MOUSE_BUTTON_DOWN, x = x, y = y } });
    }
}
