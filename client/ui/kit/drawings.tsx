/*
 * Builds the small pictures for empty, finished, interrupted and lost pages, as components that
 * `draw` makes. Only the shapes are given here; `draw` puts them in an svg that is hidden from
 * screen readers and measures 160 by 104, so all coordinates count in that space. Shapes that come
 * later cover earlier ones: a sheet goes first, its lines next, and an ember on its corner gets a
 * thick ring in the background colour to stand apart. Colours come from classes, `currentColor`
 * and CSS variables, which lets the drawings follow the page. The shapes are created once, when
 * the module loads.
 */
import { draw } from '#client/ui/kit/draw.tsx'

/** A list that waits for its first task. */
export const EmptyListDrawing = draw(
  <>
    <rect x="28" y="8" width="104" height="82" rx="12" className="paper" />
    <path d="M66 29h42M66 49h32M66 69h22" className="writing" />
    <path d="M49 22a7 7 0 1 0 0 14 7 7 0 0 0 0-14ZM49 42a7 7 0 1 0 0 14 7 7 0 0 0 0-14Z" fill="var(--rd-status-done)" />
    <path
      d="m46 29.2 2.2 2.2 4-4.5M46 49.2l2.2 2.2 4-4.5"
      stroke="#fff"
      strokeWidth="1.6"
      strokeLinecap="round"
      strokeLinejoin="round"
    />
    <circle cx="49" cy="69" r="6.2" stroke="currentColor" strokeOpacity=".5" strokeWidth="1.6" />
    <circle cx="126" cy="84" r="14" className="ember" stroke="var(--color-bg-elevated)" strokeWidth="4" />
    <path d="M126 79v10m-5-5h10" stroke="var(--color-onPrimary)" strokeWidth="2" strokeLinecap="round" />
  </>,
)

/** A month in which nothing is planned yet. */
export const EmptyCalendarDrawing = draw(
  <>
    <rect x="28" y="14" width="104" height="78" rx="12" className="paper" />
    <path d="M28 36h104" stroke="currentColor" strokeOpacity=".18" strokeWidth="1.5" />
    <path d="M54 7v14M106 7v14" className="writing" />
    <path d="M48 52h.1M69 52h.1M90 52h.1M111 52h.1M48 72h.1M90 72h.1" className="writing" strokeWidth="8" />
    <circle cx="69" cy="72" r="9" className="ember" />
  </>,
)

/** Room for what belongs together. */
export const EmptySpacesDrawing = draw(
  <>
    <rect x="30" y="8" width="46" height="40" rx="10" className="paper" />
    <rect x="84" y="8" width="46" height="40" rx="10" className="paper" />
    <rect x="30" y="56" width="46" height="40" rx="10" className="paper" />
    <path d="M42 24h22M42 35h12M96 24h22M96 35h12M42 72h22M42 83h12" className="writing" />
    <rect x="84" y="56" width="46" height="40" rx="10" className="trace" />
    <circle cx="107" cy="76" r="12" className="ember" />
    <path d="M107 71v10m-5-5h10" stroke="var(--color-onPrimary)" strokeWidth="2" strokeLinecap="round" />
  </>,
)

/** A bin with nothing in it. */
export const EmptyBinDrawing = draw(
  <>
    <path d="M50 32h60l-6 54a10 10 0 0 1-10 9H66a10 10 0 0 1-10-9Z" className="paper" strokeLinejoin="round" />
    <path d="M70 48l2 30M90 48l-2 30" className="writing" />
    <path
      d="M42 28h76M68 26c0-14 24-14 24 0"
      stroke="currentColor"
      strokeOpacity=".3"
      strokeWidth="3"
      strokeLinecap="round"
    />
    <path d="M124 18c8 8 10 18 9 30" className="trace" />
    <circle cx="132" cy="58" r="6" className="ember" />
  </>,
)

/** A tray in which nothing is left to do. */
export const AllDoneDrawing = draw(
  <>
    <path d="m46 20-5-7M80 12V4M114 20l5-7M30 36l-7-4M130 36l7-4" className="trace" />
    <path d="M42 30h76l14 30v22a10 10 0 0 1-10 10H38a10 10 0 0 1-10-10V60Z" className="paper" strokeLinejoin="round" />
    <path
      d="M28 62h26c3 0 4 2 5 4 2 5 5 8 10 8h22c5 0 8-3 10-8 1-2 2-4 5-4h26"
      stroke="currentColor"
      strokeOpacity=".18"
      strokeWidth="1.5"
    />
    <circle cx="80" cy="42" r="14" className="ember" stroke="var(--color-bg-elevated)" strokeWidth="4" />
    <path
      d="m74.5 42.5 4 4 7.5-8.5"
      stroke="var(--color-onPrimary)"
      strokeWidth="2"
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </>,
)

/** Somebody works on it, under a lamp. */
export const MaintenanceDrawing = draw(
  <>
    <path d="M94 36 62 91h80l-32-55Z" className="glow" />
    <g opacity=".45" stroke="currentColor" strokeWidth="3" strokeLinecap="round" strokeLinejoin="round">
      <path d="M16 92h128M30 91V58l34-34 28 5" />
      <path d="M24 91h12" strokeWidth="5" />
    </g>
    <rect x="72" y="56" width="60" height="36" rx="7" className="paper" />
    <path d="M84 69h26M84 80h16" className="writing" />
    <circle cx="30" cy="58" r="3.5" fill="var(--color-bg-elevated)" stroke="currentColor" strokeWidth="2" />
    <path d="M88 37a14 14 0 0 1 28 0Z" fill="var(--rd-text-muted)" />
    <circle cx="102" cy="40" r="5" className="ember" />
  </>,
)

/**
 * One path writes all three figures, so they share a stroke and a class. The second 4 repeats the
 * first, moved 110 to the right: 27 becomes 137, and 33 becomes 143. The zero is an open arc from
 * 86,32.2 to 100,47. Its flags, 1 and 0, send it the long way round and against the clock, which
 * leaves the gap at the upper right; other flags would draw another curve. The trace starts by
 * that gap at 98,33 and ends at 112,16, just short of the ember, whose centre is 119,13 and whose
 * radius is 6. Move one of them and the others have to follow.
 */
const LostNumber = draw(
  <>
    <path
      d="M27 28 9 66h32M33 52v32M137 28l-18 38h32M143 52v32M86 32.2a22 25 0 1 0 14 14.8"
      stroke="currentColor"
      strokeWidth="8"
      strokeLinecap="round"
      strokeLinejoin="round"
      className="not-found-number"
    />
    <path d="M98 33c2-8 7-14 14-17" className="trace" />
    <circle cx="119" cy="13" r="6" className="ember" />
  </>,
)

/** 404, from which the ember has got away. */
export const NotFoundArtwork = () => (
  <div aria-hidden className="not-found-artwork">
    <LostNumber />
  </div>
)
