using System.Numerics;

namespace Tovari.Engine;

public static partial class Scene
{
    /// <summary>
    /// Makes an object from a template, at the template's own place within the parent. It is named after the template
    /// with "(Clone)" behind; on an active parent the creation hooks have run when the call returns.
    /// </summary>
    public static SceneObject Instantiate(Template template, Transform? parent = null) => template.Make(parent);

    /// <summary>The same at a place and rotation in the world.</summary>
    public static SceneObject Instantiate(Template template, Vector3 position, Quaternion rotation, Transform? parent = null)
        => template.Make(parent, position, rotation);

    /// <summary>
    /// Copies an object of the scene with its branch. References within the branch point into the copy, all others to
    /// where they pointed before; handlers and running routines aren't taken along.
    /// </summary>
    public static SceneObject Instantiate(SceneObject original, Transform? parent = null) => LiveTemplate.Of(original).Make(parent);

    public static SceneObject Instantiate(SceneObject original, Vector3 position, Quaternion rotation, Transform? parent = null)
        => LiveTemplate.Of(original).Make(parent, position, rotation);
}
