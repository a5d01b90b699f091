/** Brings something to the top of the page, whole: below the sticky head over it, which long names and big letters make higher. */
export function scrollBelow(element: Element, head: HTMLElement) {
  const covered = Number.parseFloat(getComputedStyle(head).top) + head.offsetHeight
  window.scrollTo({ top: window.scrollY + element.getBoundingClientRect().top - covered })
}
