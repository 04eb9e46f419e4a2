namespace Tovari;

public static partial class GameEnvironment
{
    /// <summary>A finger stays on the field and summons.</summary>
    public static bool IsSummoning() => GetFieldComponent()?.SceneObject.GetComponents<TouchUnitBuilder>().Exists(static builder => builder.IsActive) == true;
}
