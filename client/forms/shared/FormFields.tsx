import './Forms.css'
import type { ReactNode } from 'react'

/** The four columns of a form, the same for whoever builds it, fills it in or reads it. In a narrow place there are two. */
export const FormFields = ({ children }: { children: ReactNode }) => (
  <div className="form-sheet">
    <div className="form-grid">{children}</div>
  </div>
)
