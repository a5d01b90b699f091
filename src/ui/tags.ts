export const isSameTag = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase()

/** "Latex, nuts" are two tags, and neither has a blank around it. Those that were there stay as they are stored. */
export const withoutBlanks = (tags: readonly string[], before: readonly string[]) =>
  tags.map((tag) => (before.includes(tag) ? tag : tag.trim())).filter((tag) => tag !== '')
