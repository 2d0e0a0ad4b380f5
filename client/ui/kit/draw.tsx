import './drawings.css'
import type { ReactNode } from 'react'

/** The product's small drawings: paper, ink, and one ember. They take the colours of the page and say nothing by themselves. */
export const draw = (content: ReactNode) =>
  function Drawing() {
    return (
      <svg viewBox="0 0 160 104" aria-hidden className="rd-drawing">
        {content}
      </svg>
    )
  }
