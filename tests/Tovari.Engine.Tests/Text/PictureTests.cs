/*
 * Draws many kinds of text onto one picture for inspection by eye: sizes, outlines, shadows,
 * gradients, markup, wrapping, shrinking and clipping. Nothing is asserted, so the test fails only
 * if laying out, drawing or saving throws. Positions are fixed numbers, so a larger sample may run
 * into its neighbours.
 */
using System.Numerics;
using SkiaSharp;

namespace Tovari.Engine.Tests;

public sealed class PictureTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Sample()
    {
        var c = new Canvas(1100, 760, new Color(0.16f, 0.2f, 0.28f));
        var y = 20f;
        foreach (var s in new[] { 12, 14, 16, 20, 24, 32, 48 })
        {
            c.Draw(new TextLayout { Text = $"{s}px トヴァリ戦記、城を築け！ The quick brown fox 1,234,567", FontSize = s }, 20, y);
            // The seven sizes add up to 166, so y ends at 20 + 166 * 1.3 = 235.8, just above the
            // next row at 250.
            y += s * 1.3f;
        }
        var outlined = new TextLayout { Text = "[ffd840]攻撃[-]開始 Lv.25 [b]太字[/b] [i]斜体[/i]", FontSize = 28, OutlineWidth = 2, OutlineColor = new Color(0.3f, 0.1f, 0), ShadowColor = new Color(0, 0, 0, 0.5f), ShadowOffset = new Vector2(2, -2) };
        c.Draw(outlined, 20, 250);
        c.Draw(new TextLayout { Text = "戦記トヴァリ", Font = Font.Serif, Bold = true, FontSize = 64, OutlineWidth = 3, GradientTop = new Color(1, 1, 0.8f), GradientBottom = new Color(0.95f, 0.6f, 0.1f), ShadowColor = new Color(0, 0, 0, 0.6f), ShadowOffset = new Vector2(3, -4) }, 20, 290);
        c.Draw(new TextLayout { Text = "小さな縁取り 16px Lv.3", FontSize = 16, OutlineWidth = 1 }, 560, 250);
        c.Draw(new TextLayout { Text = "小さな縁取り 20px Lv.3", FontSize = 20, OutlineWidth = 1.5f }, 560, 280);
        // The colour tags are nested: the first [-] returns from green to red, the second to
        // white.
        c.Draw(new TextLayout { Text = "水はH[sub]2[/sub]O、面積はm[sup]2[/sup]。[u]下線 and underline[/u] [s]取り消し[/s] [ff8080]赤[80ff80]緑[-]赤[-]白[-]", FontSize = 22 }, 20, 380);
        var wrapped = new TextLayout { FontSize = 22, Width = 300, Text = "「敵の城を攻めるには、まず兵を集めよ。」と将軍は言った。城壁（じょうへき）の高さは１２３メートル、Tovari Castleの門はかたく閉ざされている……", Color = new Color(1, 0.95f, 0.8f) };
        c.Draw(wrapped, 20, 430);
        // Uses the same long text as the wrapped sample, so that shrinking here and clipping below
        // can be compared in boxes of 300 by 60.
        var shrunk = new TextLayout { FontSize = 30, Width = 300, Height = 60, Overflow = TextOverflow.Shrink, Text = wrapped.Text };
        c.Draw(shrunk, 360, 430);
        c.Draw(new TextLayout { FontSize = 22, Width = 300, Height = 60, Alignment = Pivot.Center, Overflow = TextOverflow.Clip, Text = wrapped.Text }, 360, 510);
        c.Save("sample.png");
    }
}
