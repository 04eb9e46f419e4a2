using System.Numerics;

namespace Tovari.Engine;

/// <summary>The settings of a camera that a graphics device needs.</summary>
/// <param name="WorldToClip">For row vectors. All depths become 0, so there is no near or far plane.</param>
/// <param name="Target">Null for the screen.</param>
/// <param name="Area">In pixels; for the screen, from the bottom left.</param>
/// <param name="Clear">The background; null to keep what was drawn before.</param>
/// <param name="Light">The colours of all drawn quads are multiplied by this one.</param>
public readonly record struct CameraView(Matrix4x4 WorldToClip, Texture? Target, PixelArea Area, Color? Clear, Color Light);
