using Tovari.Engine;

namespace Tovari;

/// <summary>The view of the present field: one object in the scene, made from its template and replaced as a whole.</summary>
internal sealed class FieldStage(GameLogicComponent session)
{
    public SceneObject? Root { get; private set; }

    public FieldComponent? View { get; private set; }

    /// <param name="isClearCaches">False keeps the reference to the old view, for those who still ask it for its model.</param>
    public void Destroy(bool isClearCaches)
    {
        // What the player built or won must last, whatever comes next.
        if (session.IsInitialized)
            session.ForceSaveAll();
        Scene.DestroyNow(Root);
        Root = null;
        session.ClearFloatingTexts();
        TouchSystem.WipeAllObservers(TouchPriority.GameField);
        if (isClearCaches)
            TouchSystem.FieldComponent = View = null;
        // What sounded here doesn't count against the next field.
        SoundManager.SkipManager.ClearCounters();
        session.IsCreatedField = false;
    }

    public void Reset(Player player)
    {
        Scene.DestroyNow(Root);
        Root = Resources2.LoadAndInstantiatePrefab(GameEnvironment.FieldPath);
        View = Root.GetComponent<FieldComponent>() ?? throw new InvalidDataException(GameEnvironment.FieldPath + " has no FieldComponent");
        View.Initialize(player, session);
        TouchSystem.FieldComponent = View;
        Root.GetComponent<UnitBuilder>()?.Initialize();
        GameLogicComponent.Screens.AddTouches(Root);
    }
}
