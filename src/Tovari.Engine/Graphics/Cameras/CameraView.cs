using System.Numerics;

namespace Tovari.Engine;

/// <summary>What a device must know of a camera.</summary>
/// <param name="WorldToClip">For row vectors. All depths are 0, so nothing is too near or too far.</param>
/// <param name="Target">Null is the screen.</param>
/// <param name="Area">In pixels from the bottom left of the target.</param>
/// <param name="Clear">Null leaves what is there.</param>
/// <param name="Light">Colours all that is drawn.</param>
public readonly record struct CameraView(Matrix4x4 WorldToClip, Texture? Target, PixelArea Area, Color? Clear, Color Light);
