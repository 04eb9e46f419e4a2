/*
 * Classifies resolved fields; enumerations count as Scalar, like a union's type field.
 */
namespace Tovari.Schema.Model;

internal enum FieldKind
{
    Scalar,
    Text,
    Table,
    Union,
}
