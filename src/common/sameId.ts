/** Ids come as numbers and, from addresses and form fields, as text of digits. Two missing ones are the same. */
export const sameId = (a: unknown, b: unknown) => (a == null || b == null ? a == b : String(a) === String(b))
