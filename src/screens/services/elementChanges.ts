import type { ServiceElementRecord } from '../../model/service/ServiceRecord'

type Elements = readonly ServiceElementRecord[]

const numbered = (elements: Elements) =>
  elements.map((element, elementPriority) => ({ ...element, elementPriority }))

/** Those that carers fill in, in their order; those taken out stand apart. */
export const inOrder = (elements: Elements) =>
  elements
    .filter(({ removed }) => !removed)
    .toSorted((one, other) => one.elementPriority - other.elementPriority)

const withOrder = (elements: Elements, shown: Elements) => [
  ...numbered(shown),
  ...elements.filter(({ removed }) => removed),
]

/** Puts a changed element in the place of the one before, or a new one at the end. */
export function changeElement(
  elements: Elements,
  before: ServiceElementRecord | null,
  element: ServiceElementRecord,
) {
  const isShown = before && !before.removed
  const shown = inOrder(elements)
  return withOrder(
    elements.filter((one) => one !== before),
    isShown ? shown.map((one) => (one === before ? element : one)) : [...shown, element],
  )
}

export function moveElement(elements: Elements, element: ServiceElementRecord, by: 1 | -1) {
  const shown = inOrder(elements)
  const place = shown.indexOf(element)
  const others = shown.toSpliced(place, 1)
  return withOrder(elements, others.toSpliced(place + by, 0, element))
}

/** A stored element is only hidden: what was recorded for it keeps its name. */
export function takeOut(elements: Elements, element: ServiceElementRecord) {
  const shown = inOrder(elements).filter((one) => one !== element)
  return [...withOrder(elements, shown), ...(element.id === null ? [] : [{ ...element, removed: true }])]
}
