import { draw } from '#client/ui/kit/draw.tsx'

// Every page has these at hand: without a connection they could not be loaded any more.

/** A page that did not arrive whole. */
export const FailedDrawing = draw(
  <>
    <path d="M102 12H44a12 12 0 0 0-12 12v54a12 12 0 0 0 12 12h64a12 12 0 0 0 12-12V30" className="paper" />
    <path d="M50 34h40M50 52h14M76 52h20M50 70h28" className="writing" />
    <path d="M120 16c12 8 19 26 19 54" className="trace" />
    <circle cx="139" cy="83" r="7" className="ember" />
    <path d="M128 92h22" stroke="currentColor" strokeOpacity=".3" strokeWidth="2" strokeLinecap="round" />
  </>,
)

/** Two sides that can not reach each other. */
export const OfflineDrawing = draw(
  <>
    <rect x="8" y="20" width="48" height="62" rx="10" className="paper" />
    <rect x="104" y="20" width="48" height="62" rx="10" className="paper" />
    <path d="M21 38h22M21 51h12M117 38h22M117 51h12" className="writing" />
    <path d="M56 66h12" stroke="currentColor" strokeOpacity=".6" strokeWidth="2" strokeLinecap="round" />
    <path d="M86 66h16" className="trace" />
    <circle cx="74" cy="66" r="6.5" className="ember" />
  </>,
)

/** A door that stays shut. */
export const LockedDrawing = draw(
  <>
    <path
      d="M62 46V34a18 18 0 0 1 36 0v12"
      stroke="currentColor"
      strokeOpacity=".3"
      strokeWidth="5"
      strokeLinecap="round"
    />
    <rect x="48" y="44" width="64" height="48" rx="12" className="paper" />
    <circle cx="80" cy="64" r="6" className="ember" />
    <path d="M80 70v9" stroke="var(--rd-primary)" strokeWidth="4" strokeLinecap="round" />
  </>,
)
