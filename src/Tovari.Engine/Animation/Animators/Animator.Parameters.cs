namespace Tovari.Engine;

/// <summary>Parameters can be set with any of the setters, whatever their declared type. Each unknown name is logged once per plan.</summary>
public sealed partial class Animator
{
    private double[] parameterValues = [];

    public void SetBool(string name, bool value) => Set(name, value ? 1 : 0);

    public void SetInt(string name, int value) => Set(name, value);

    public void SetFloat(string name, float value) => Set(name, value);

    /// <summary>A parameter that is declared as a trigger is reset by the transition that uses it.</summary>
    public void SetTrigger(string name) => Set(name, 1);

    public bool GetBool(string name) => Get(name) != 0;

    public int GetInt(string name) => (int)Get(name);

    public float GetFloat(string name) => (float)Get(name);

    private void Set(string name, double value)
    {
        var index = FindParameterIndex(name);
        if (index >= 0)
            parameterValues[index] = value;
    }

    private double Get(string name) => FindParameterIndex(name) is >= 0 and var index ? parameterValues[index] : 0;

    private int FindParameterIndex(string name)
    {
        RebindIfNeeded();
        var index = plan?.FindParameterIndex(name) ?? -1;
        if (index < 0)
            plan?.WarnOnce($"there is no parameter {name}");
        return index;
    }

    private void ResetUsedTriggers(TransitionDefinition transition)
    {
        foreach (var condition in transition.Conditions)
        {
            if (plan!.Parameters[condition.Parameter].IsTrigger)
                parameterValues[condition.Parameter] = 0;
        }
    }
}
