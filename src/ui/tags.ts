export const isSameTag = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase()

/** Removes the spaces around new tags, such as the one in "Latex, nuts". Earlier tags stay as they are stored. */
export const withoutBlanks = (tags: readonly string[], before: readonly string[]) =>
  tags.map((tag) => (before.includes(tag) ? tag : tag.trim())).filter((tag) => tag !== '')
