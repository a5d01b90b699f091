/** The initial colours of new teams and rates. Users can change them. */
const colours = [
  '#2e8b57',
  '#0a7fa0',
  '#d9534f',
  '#e0b610',
  '#7b5ea7',
  '#e67e13',
  '#5aa313',
  '#3d7dbf',
  '#a65200',
]

/** The first colour that isn't taken yet. */
export const nextColour = (others: readonly { color?: string }[]) =>
  colours.find((colour) => !others.some(({ color }) => color === colour)) ?? colours[0]!
