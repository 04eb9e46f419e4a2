using System.Collections;

namespace Tovari;

public partial class Units
{
    /// <summary>Walks the units of a side without allocating and passes over those that the test rejects.</summary>
    public struct UnitEnumerator(LinkedList<Unit>.Enumerator e, Func<Unit, bool> rejectFunc) : IEnumerator<Unit>
    {
        private LinkedList<Unit>.Enumerator e = e;

        public Unit Current => e.Current;

        object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (e.MoveNext())
            {
                if (!rejectFunc(e.Current))
                    return true;
            }
            return false;
        }

        public void Dispose() => e.Dispose();

        public void Reset() => throw new NotSupportedException();
    }
}
