import type { ReactNode } from 'react'

/** A figure with what it says. The first of a row is the one that people came for. */
export const ForecastFact = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <div className="forecast-figure">
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
)
