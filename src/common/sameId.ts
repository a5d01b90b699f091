/** Ids are numbers, or text if they come from addresses and form fields. Two missing ids are equal. */
export const sameId = (a: unknown, b: unknown) => (a == null || b == null ? a == b : String(a) === String(b))
