/*
 * Checks how transforms behave when they change parents, turn and convert points, using positions
 * that can be worked out by hand. Results are compared with a small tolerance, because rotations
 * leave rounding errors. The objects need a world, which is created with each test instance and
 * disposed after it.
 */
using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class TransformTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// With KeepLocalTransform, the quarter turn takes (1, 2, 3) to (3, 2, -1), and the parent's
    /// position makes that (13, 2, -1). Reset puts the child at the parent's origin.
    /// </summary>
    [Theory]
    [InlineData(Parenting.KeepWorldTransform, 1, 2, 3)]
    [InlineData(Parenting.KeepLocalTransform, 13, 2, -1)]
    [InlineData(Parenting.Reset, 10, 0, 0)]
    public void SetParent_keeps_the_position_that_the_Parenting_mode_specifies(Parenting keep, float x, float y, float z)
    {
        var parent = new SceneObject("p").Transform;
        parent.Position = new Vector3(10, 0, 0);
        // A quarter turn about y takes z to x and x to -z.
        parent.LocalEulerAngles = new Vector3(0, 90, 0);
        var child = new SceneObject("c").Transform;
        child.Position = new Vector3(1, 2, 3);
        child.SetParent(parent, keep);

        Assert.True(Vector3.Distance(new Vector3(x, y, z), child.Position) < 1e-4f, child.Position.ToString());
    }

    [Fact]
    public void Forward_follows_the_Euler_angles_and_LookAt()
    {
        var it = new SceneObject("a").Transform;
        it.LocalEulerAngles = new Vector3(0, 90, 0);
        Assert.True(Vector3.Distance(Vector3.UnitX, it.Forward) < 1e-5f, it.Forward.ToString());

        it.LookAt(new Vector3(0, 0, -5));
        Assert.True(Vector3.Distance(-Vector3.UnitZ, it.Forward) < 1e-5f);
        // The object's own position gives no direction to look in, so the previous rotation must
        // remain.
        it.LookAt(it.Position);
        Assert.True(Vector3.Distance(-Vector3.UnitZ, it.Forward) < 1e-5f);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(43.57f, 45, 0)]
    [InlineData(300, 190, 80)]
    [InlineData(90, 30, 0)]
    public void Converting_a_rotation_to_Euler_angles_and_back_preserves_it(float x, float y, float z)
    {
        var q = Rotations.FromEuler(new Vector3(x, y, z));
        // Angles are not unique, above all at an x of 90 degrees, so the rotations are compared. A
        // quaternion and its negative mean the same rotation, hence the absolute value.
        Assert.Equal(1, Math.Abs(Quaternion.Dot(q, Rotations.FromEuler(Rotations.ToEuler(q)))), 4);
    }

    [Fact]
    public void A_mirrored_object_stays_mirrored_under_a_new_parent()
    {
        var parent = new SceneObject("p").Transform;
        parent.LocalScale = new Vector3(-2, 2, 2);
        var child = new SceneObject("c").Transform;
        child.LocalScale = new Vector3(-1, 1, 1);

        // Under the parent, a local scale of (0.5, 0.5, 0.5) gives the same mirrored result. The
        // second pass removes the parent again.
        foreach (var next in (Transform?[])[parent, null])
        {
            child.SetParent(next);
            Assert.True(Vector3.Distance(new Vector3(-1, 1, 0), child.LocalToWorldPoint(new Vector3(1, 1, 0))) < 1e-4f, $"Wrong position {(next == null ? "without a parent" : "under the parent")}");
        }
    }
}
