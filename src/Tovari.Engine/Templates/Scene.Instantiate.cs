using System.Numerics;

namespace Tovari.Engine;

public static partial class Scene
{
    /// <summary>
    /// Creates an object from a template, at the template's own position within the parent. Its name ends with "(Clone)". If the object is active in
    /// the scene, the OnCreate of its components has run when the call returns.
    /// </summary>
    public static SceneObject Instantiate(Template template, Transform? parent = null) => template.Make(parent);

    /// <summary>Creates an object from a template, at a position and rotation in the world.</summary>
    public static SceneObject Instantiate(Template template, Vector3 position, Quaternion rotation, Transform? parent = null)
        => template.Make(parent, position, rotation);

    /// <summary>
    /// Copies an object of the scene with its branch and all stored values that templates can set. References within the branch point into the copy,
    /// all others to the same objects as before. Event handlers and running coroutines aren't copied.
    /// </summary>
    public static SceneObject Instantiate(SceneObject original, Transform? parent = null) => TemplateExtractor.Extract(original).Make(parent);

    public static SceneObject Instantiate(SceneObject original, Vector3 position, Quaternion rotation, Transform? parent = null)
        => TemplateExtractor.Extract(original).Make(parent, position, rotation);
}
