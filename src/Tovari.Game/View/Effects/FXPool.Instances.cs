using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Hands effects out. What has no template yet comes as an empty object.</summary>
public static partial class FXPool
{
    public static SceneObject GetInstance(string path, ClipWrap wrap, Transform? parent, bool isForceChangeSortingLayer)
    {
        var it = Resources2.LoadPrefab(path, allowNull: true) is { } template ? Scene.Instantiate(template) : new SceneObject(path);
        it.Transform.SetParent(parent, Parenting.KeepLocal);
        it.Transform.LocalPosition = Vector3.Zero;
        return it;
    }
}
