using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows numbers that rise from the field and fade. If there are too many, those with low priority are omitted first.</summary>
public sealed class FloatingTextLabel : OpenGLRenderer
{
    private const string DigitFontPath = "LocalData/UI/Fonts/DamageFont";
    private const int SYMBOL_COUNT = 10;
    private const int MAX_SIMUL = 64;
    private const int MAX_SIMUL_LOW_PRIO = 32;

    // Durations in logic steps.
    private const int DISPLAY_DURATION = 15;
    private const int DISPLAY_DURATION_EXTRALONG = 30;
    private const int FADE_DURATION = 5;

    private const float FONT_SCALE = 7.2f;

    /// <summary>Added to x and z of the numbers in each logic step, which moves them up on the screen.</summary>
    private const float RISE_PER_STEP = 0.33f;

    /// <summary>The distance between two lines of numbers, measured as x + z. This sum grows towards the top of the screen.</summary>
    private const float LINE_HEIGHT = 6;

    /// <summary>The maximum number of lines above each other. Further numbers may overlap.</summary>
    private const int MAX_LINES = 4;

    private static readonly Quaternion FIELD_ROTATION = Rotations.FromEuler(new Vector3(45, 45, 0));

    private static readonly Plane FLOOR_PLANE = new(Vector3.UnitY, 0);

    /// <summary>The offset from one digit to the next one on its right.</summary>
    private static readonly Vector3 CHAR_STEP = new(1.36f, 0, -1.36f);

    /// <summary>A ring buffer. One entry always stays unused.</summary>
    private readonly ToRender[] renderQueue = new ToRender[MAX_SIMUL];

    private int queueStart;
    private int queueEnd;

    /// <summary>The total rise, which is added to x and z of all numbers. Reset when there are no numbers.</summary>
    private float scrollY;

    /// <summary>Counts logic steps. Reset when there are no numbers.</summary>
    private int gameTime;

    public FloatingTextLabel(GLRenderManager manager)
    {
        var atlas = Resources2.Load<SpriteAtlas>(DigitFontPath, allowNull: false)!;
        // The sprites are sorted by their names, which end with the digit.
        renderData = [.. atlas.Sprites.Take(SYMBOL_COUNT).Select(static sprite => CreateMesh(sprite, FIELD_ROTATION, FONT_SCALE))];
        tex = atlas.Sprites[0].Texture;
        manager.Add(this, pre: false);
    }

    public int Count => (queueEnd - queueStart + MAX_SIMUL) % MAX_SIMUL;

    protected override bool IsEmpty => queueStart == queueEnd;

    public void Enqueue(int val, Vector3 worldPos, Color color, bool extraLong, bool lowPrio)
    {
        if (Count >= (lowPrio ? MAX_SIMUL_LOW_PRIO : MAX_SIMUL) - 1)
            return;
        var charCount = 1;
        for (var remainingDigits = val; remainingDigits >= 10; remainingDigits /= 10)
            charCount++;
        var position = FindFreePosition(worldPos - new Vector3(scrollY, 0, scrollY), charCount);
        renderQueue[queueEnd] = new ToRender(val, gameTime + (extraLong ? DISPLAY_DURATION_EXTRALONG : DISPLAY_DURATION), position, charCount, color);
        queueEnd = (queueEnd + 1) % MAX_SIMUL;
    }

    /// <summary>Shows a number that rises from the point on the ground at a screen position.</summary>
    public void EnqueueAtScreenPos(int val, Vector2 screenPos, Color color)
    {
        var ray = GameEnvironment.GetMainCamera()!.GetScreenRay(screenPos);
        if (ray.TryHit(FLOOR_PLANE, out var point))
            Enqueue(val, point, color, false, false);
        else
            DebugLog.LogWarning("Failed to hit floor plane with ray? " + ray);
    }

    public void LogicUpdate()
    {
        if (IsEmpty)
        {
            (scrollY, gameTime) = (0, 0);
            return;
        }
        scrollY += RISE_PER_STEP;
        gameTime++;
        // Only removes numbers from the start of the buffer. Other numbers that have ended stay in it, but aren't drawn.
        while (!IsEmpty && renderQueue[queueStart].DeathTime <= gameTime)
            queueStart = (queueStart + 1) % MAX_SIMUL;
    }

    public void Clear() => queueStart = queueEnd;

    protected override void DoRender()
    {
        for (var i = queueStart; i != queueEnd; i = (i + 1) % MAX_SIMUL)
        {
            var remainingSteps = renderQueue[i].DeathTime - gameTime;
            if (remainingSteps > 0)
                Draw(renderQueue[i], remainingSteps);
        }
    }

    /// <summary>Moves a number up if it would overlap an earlier one. Otherwise the player could read both as one number.</summary>
    private Vector3 FindFreePosition(Vector3 position, int charCount)
    {
        var lines = 1;
        for (var i = queueStart; i != queueEnd && lines < MAX_LINES; i = (i + 1) % MAX_SIMUL)
        {
            var offset = position - renderQueue[i].WorldPos;
            var (right, up) = (offset.X - offset.Z, offset.X + offset.Z);
            if (MathF.Abs(up) >= LINE_HEIGHT || MathF.Abs(right) >= (charCount + renderQueue[i].CharCount) * CHAR_STEP.X)
                continue;
            var rise = (LINE_HEIGHT - up) / 2;
            position += new Vector3(rise, 0, rise);
            lines++;
        }
        return position;
    }

    private void Draw(in ToRender number, int remainingSteps)
    {
        var color = number.Color;
        Immediate.SetColor(remainingSteps < FADE_DURATION ? color with { A = (float)remainingSteps / FADE_DURATION } : color);
        var count = number.CharCount;
        var position = number.WorldPos + new Vector3(scrollY, 0, scrollY) + CHAR_STEP * ((count - 1) * 0.5f);
        for (var remainingDigits = number.Val; count > 0; remainingDigits /= 10, count--)
        {
            RenderSprite(remainingDigits % 10, position);
            position -= CHAR_STEP;
        }
    }

    private readonly record struct ToRender(int Val, int DeathTime, Vector3 WorldPos, int CharCount, Color Color);
}
