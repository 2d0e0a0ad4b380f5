/*
 * Draws placeholder shapes for a page that is still loading. SkeletonLayout looks up its variant
 * in the `contents` table, calls the function found there with the compact flag, and sets the
 * result in the main area, with a header, toolbar, side list or member list around it where the
 * variant has them. The table is built from small pieces that turn short names into
 * `content-skeleton-` classes, so the look rests on the stylesheet that SkeletonBar imports.
 * Nothing here keeps state: the same props give the same shapes. The keys of the table also serve
 * as the type and the list of variants.
 */
import { createElement, Fragment, type ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { SkeletonBar } from '#client/ui/loaders/SkeletonBar.tsx'

/** "card pill" -> "content-skeleton-card content-skeleton-pill" */
const named = (names: string) => names.replace(/\S+/g, name => `content-skeleton-${name}`)

/**
 * A single shape without children. Its names go through `named`, so an ordinary utility class can
 * not be given here: "w-1/2" would come out as "content-skeleton-w-1/2".
 */
const Block = ({ is }: { is: string }) => <Skeleton className={named(is)} />
/**
 * Only groups what it holds and draws no shape of its own. Several names may be given at once, as
 * in "card home-desktop".
 */
const Box = ({ is, children }: { is: string; children: ReactNode }) => <div className={named(is)}>{children}</div>

/** The same some times over. These never move, so they need no keys. */
const times = (count: number, draw: (index: number) => ReactNode) =>
  createElement(Fragment, null, ...Array.from({ length: count }, (_, index) => draw(index)))

const Title = () => <SkeletonBar className="content-skeleton-title" />
const Short = () => <SkeletonBar className="content-skeleton-short" />
/** Lines are of three lengths, as written ones are. */
const Line = ({ index }: { index: number }) => <SkeletonBar className={`content-skeleton-line-${index % 3}`} />

/**
 * Shared by the pieces that can shrink. Left out, `compact` counts as false and the full number of
 * shapes is drawn.
 */
interface Part {
  compact?: boolean
}

/**
 * Four rows when compact, otherwise seven. The index goes on to Line, so the lengths of seven rows
 * run 0, 1, 2, 0, 1, 2, 0. With `checks` a check box takes the place of the avatar, and the rest
 * of the row stays the same.
 */
const Rows = ({ compact, checks }: Part & { checks?: boolean }) => (
  <Box is="rows">
    {times(compact ? 4 : 7, index => (
      <Box is="row">
        <Block is={checks ? 'check' : 'avatar'} />
        <Box is="copy">
          <Line index={index} />
          <Short />
        </Box>
        <SkeletonBar className="content-skeleton-meta" />
        <Block is="pill" />
      </Box>
    ))}
  </Box>
)

/**
 * Three pairs of label and input when compact, otherwise six. Media and the booking variant ask
 * for the compact form whatever size they are drawn in themselves.
 */
export const SkeletonFields = ({ compact }: Part) => (
  <Box is="fields">
    {times(compact ? 3 : 6, () => (
      <Box is="field">
        <Short />
        <Block is="input" />
      </Box>
    ))}
  </Box>
)

/**
 * Takes a number instead of the compact flag, so a row of stats keeps its length in a small panel
 * too. Four is the usual number; `organization` asks for three and `attendance` for six.
 */
export const SkeletonStats = ({ count = 4 }: { count?: number }) => (
  <Box is="stats">
    {times(count, () => (
      <Box is="card">
        <Short />
        <Block is="value" />
        <SkeletonBar />
      </Box>
    ))}
  </Box>
)

/**
 * Each third message gets the extra `message-end` class: of six these are the third and the sixth
 * (index 2 and 5), of four only the third. Messages with an even index have one more short line,
 * so that the bubbles are not all alike.
 */
const Messages = ({ compact }: Part) => (
  <Box is="messages">
    {times(compact ? 4 : 6, index => (
      <Box is={index % 3 === 2 ? 'message message-end' : 'message'}>
        <Block is="avatar" />
        <Box is="bubble">
          <Short />
          <Line index={index} />
          <SkeletonBar />
          {index % 2 === 0 && <Short />}
        </Box>
      </Box>
    ))}
  </Box>
)

/**
 * Compact is asked first and wins over `charts`: two cards when compact, otherwise four with
 * charts or six without. The stats above the charts do not shrink, so a compact dashboard still
 * has four stats over its two cards.
 */
const Cards = ({ compact, charts }: Part & { charts?: boolean }) => (
  <>
    {charts && <SkeletonStats />}
    <Box is={charts ? 'cards charts' : 'cards'}>
      {times(compact ? 2 : charts ? 4 : 6, index => (
        <Box is="card">
          <Block is={charts ? 'chart' : 'preview'} />
          <Line index={index} />
          <SkeletonBar />
          <Short />
        </Box>
      ))}
    </Box>
  </>
)

/**
 * Two tiles when compact, otherwise six. A launcher adds its own class to the grid and leaves out
 * the last bar of each tile.
 */
const Tiles = ({ compact, launcher }: Part & { launcher?: boolean }) => (
  <Box is={launcher ? 'tiles launcher' : 'tiles'}>
    {times(compact ? 2 : 6, index => (
      <Box is="card">
        <Block is="tile-icon" />
        <Line index={index} />
        <Short />
        {!launcher && <SkeletonBar />}
      </Box>
    ))}
  </Box>
)

/**
 * Header and composer are the same in both sizes; only the messages between them become fewer. The
 * fragment adds no element, so the three parts are direct children of the box this is drawn in.
 */
const Conversation = ({ compact }: Part) => (
  <>
    <Box is="conversation-header">
      <Block is="chat-control" />
      <Box is="conversation-identity">
        <Block is="avatar" />
        <Box is="copy">
          <SkeletonBar />
          <Short />
        </Box>
      </Box>
      <Block is="chat-control" />
    </Box>
    <Messages compact={compact} />
    <Box is="composer-row">
      <Block is="chat-control" />
      <Block is="composer" />
      <Block is="chat-control" />
    </Box>
  </>
)

/**
 * The desktop and the mobile form of the day are both drawn, and no code here chooses between
 * them: that is left to their classes. Of six sections the last two (index 4 and 5) also get
 * `home-desktop`; a compact home stops after two and never comes to them. The lists inside are
 * compact in either case, four rows each.
 */
const Home = ({ compact }: Part) => (
  <Box is="home">
    <Box is="home-search">
      <Block is="input" />
      <Block is="chat-control" />
    </Box>
    <Box is="home-quick">
      {times(4, () => (
        <Box is="card">
          <Block is="tile-icon" />
          <Box is="copy">
            <SkeletonBar />
            <Block is="value" />
            <Short />
          </Box>
        </Box>
      ))}
    </Box>
    <Box is="card home-upcoming">
      <Title />
      <Box is="home-daily-desktop">
        <SkeletonStats />
        <Box is="home-daily-columns">
          {times(3, () => (
            <div>
              <Short />
              <Rows compact checks />
            </div>
          ))}
        </Box>
      </Box>
      <Box is="home-daily-mobile">
        <Rows compact checks />
      </Box>
    </Box>
    <Box is="home-sections">
      {times(compact ? 2 : 6, index => (
        <Box is={index > 3 ? 'card home-desktop' : 'card'}>
          <Title />
          <Rows compact />
        </Box>
      ))}
    </Box>
  </Box>
)

/**
 * The side list is left out when compact, so only the main card remains. `canvas` changes both the
 * class of the frame (`library-canvas` or `library-documents`) and what the main card holds: one
 * large block, or some lines over an editor.
 */
const Library = ({ compact, canvas }: Part & { canvas?: boolean }) => (
  <Box is={`library library-${canvas ? 'canvas' : 'documents'}`}>
    {!compact && (
      <Box is="card library-nav">
        <Title />
        <Block is="input" />
        <Rows compact />
      </Box>
    )}
    <Box is="card library-main">
      <Title />
      {canvas ? (
        <Block is="canvas" />
      ) : (
        <>
          <SkeletonBar />
          <Line index={1} />
          <SkeletonBar />
          <Block is="editor" />
        </>
      )}
    </Box>
  </Box>
)

/**
 * Has no compact form: a small panel gets the same command row, four stats and two cards as a
 * whole page.
 */
const Controls = () => (
  <>
    <Box is="command">
      <Block is="action" />
      <Block is="search" />
    </Box>
    <SkeletonStats />
    <Box is="charts">
      {times(2, () => (
        <Box is="card">
          <Title />
          <Rows compact />
        </Box>
      ))}
    </Box>
  </>
)

/**
 * Has no compact form either: three filters over one card, with the full seven rows of checks.
 */
const Tabbed = () => (
  <>
    <Box is="tabs">
      {times(3, () => (
        <Block is="filter" />
      ))}
    </Box>
    <Box is="card">
      <Rows checks />
    </Box>
  </>
)

/**
 * With `fields` three fields follow the text in the card, which is all that tells a `meeting` from
 * `media`.
 */
const Media = ({ fields }: { fields?: boolean }) => (
  <Box is="form">
    <Block is="media" />
    <Box is="card">
      <Title />
      <SkeletonBar />
      {fields && <SkeletonFields compact />}
    </Box>
  </Box>
)

/** What stands in the main part of each page. */
const contents = {
  // Also what SkeletonLayout falls back to for a name the table does not have, so this entry has
  // to stay.
  rows: (compact: boolean) => <Rows compact={compact} />,
  inbox: (compact: boolean) => <Rows compact={compact} />,
  tasks: (compact: boolean) => <Rows compact={compact} checks />,
  mail: (compact: boolean) => <Rows compact={compact} checks />,
  conversation: (compact: boolean) => <Conversation compact={compact} />,
  // Has the same middle as a conversation. The list before it and the members after it are added
  // by SkeletonLayout, not here.
  rooms: (compact: boolean) => <Conversation compact={compact} />,
  messages: (compact: boolean) => <Messages compact={compact} />,
  // Three cards when compact, otherwise five, each with a writer's row over two lines of text.
  replies: (compact: boolean) => (
    <Box is="feed">
      {times(compact ? 3 : 5, () => (
        <Box is="card">
          <Box is="row">
            <Block is="avatar" />
            <Box is="copy">
              <SkeletonBar />
              <Short />
            </Box>
          </Box>
          <Line index={1} />
          <SkeletonBar />
        </Box>
      ))}
    </Box>
  ),
  // Two weeks when compact, otherwise five. Every third day from the first stays empty: of 35 days
  // 12 have no event and 23 have one.
  calendar: (compact: boolean) => (
    <Box is="calendar">
      {times(compact ? 14 : 35, index => (
        <Box is="day">
          <SkeletonBar className="content-skeleton-date" />
          {index % 3 !== 0 && <Block is="event" />}
        </Box>
      ))}
    </Box>
  ),
  cards: (compact: boolean) => <Cards compact={compact} />,
  dashboard: (compact: boolean) => <Cards compact={compact} charts />,
  settings: (compact: boolean) => (
    <Box is="card">
      <Title />
      <SkeletonFields compact={compact} />
    </Box>
  ),
  detail: (compact: boolean) => (
    <Box is="card">
      <Title />
      <SkeletonFields compact={compact} />
      <SkeletonBar />
      <SkeletonBar />
      <Block is="editor" />
    </Box>
  ),
  // SkeletonLayout passes the compact flag to this one too. A function that takes fewer parameters
  // still fits the type, so entries that look the same in both sizes leave it out.
  organization: () => (
    <>
      <Box is="tabs">
        <Block is="input" />
      </Box>
      <SkeletonStats count={3} />
      <Box is="card org">
        <Block is="org-root" />
        <div>
          {times(3, () => (
            <Block is="org-node" />
          ))}
        </div>
      </Box>
    </>
  ),
  home: (compact: boolean) => <Home compact={compact} />,
  tiles: (compact: boolean) => <Tiles compact={compact} />,
  launcher: (compact: boolean) => <Tiles compact={compact} launcher />,
  // Three columns of three cards, nine in all, in both sizes.
  board: () => (
    <Box is="board">
      {times(3, () => (
        <Box is="board-column">
          <Title />
          {times(3, () => (
            <Box is="card">
              <SkeletonBar />
              <Short />
              <Block is="pill" />
            </Box>
          ))}
        </Box>
      ))}
    </Box>
  ),
  documents: (compact: boolean) => <Library compact={compact} />,
  canvas: (compact: boolean) => <Library compact={compact} canvas />,
  // Three days of six times each make 18 blocks in the first card; the second holds three fields,
  // an editor and a button.
  booking: () => (
    <Box is="booking">
      <Box is="card">
        <Title />
        {times(3, () => (
          <Box is="booking-day">
            <Short />
            <Box is="booking-times">
              {times(6, () => (
                <Block is="input" />
              ))}
            </Box>
          </Box>
        ))}
      </Box>
      <Box is="card">
        <Title />
        <SkeletonFields compact />
        <Block is="editor" />
        <Block is="action" />
      </Box>
    </Box>
  ),
  form: (compact: boolean) => (
    <Box is="card form">
      <Title />
      <SkeletonBar />
      <SkeletonFields compact={compact} />
      <Block is="action" />
    </Box>
  ),
  forms: () => <Tabbed />,
  automations: () => <Tabbed />,
  attendance: (compact: boolean) => (
    <>
      <SkeletonStats count={6} />
      <Rows compact={compact} />
    </>
  ),
  timesheet: (compact: boolean) => (
    <>
      <SkeletonStats />
      <Rows compact={compact} />
    </>
  ),
  meet: () => <Controls />,
  remote: () => <Controls />,
  media: () => <Media />,
  meeting: () => <Media fields />,
  // Borrows the classes of Library but not its rule for small panels: the side list is drawn here
  // even when compact, and only the fields go from six to three.
  conflicts: (compact: boolean) => (
    <Box is="library">
      <Box is="card library-nav">
        <Rows compact />
      </Box>
      <Box is="card">
        <Title />
        <SkeletonFields compact={compact} />
        <SkeletonBar />
      </Box>
    </Box>
  ),
  interactions: (compact: boolean) => (
    <>
      <SkeletonStats />
      <Tiles compact={compact} />
    </>
  ),
} satisfies Record<string, (compact: boolean) => ReactNode>

/**
 * `satisfies` checks the table without widening its keys, so this is a union of the exact names. A
 * new entry in the table extends the type and the list below by itself.
 */
export type SkeletonVariant = keyof typeof contents
/**
 * Object.keys is typed as string[], hence the cast. The order is that in which the entries are
 * written above.
 */
export const skeletonVariants = Object.keys(contents) as SkeletonVariant[]

/**
 * These three lists are typed as string[] because `variant` is any string: `includes` on a list of
 * exact names would not accept it.
 */
const split: string[] = ['mail', 'settings', 'rooms']
/**
 * These lose the toolbar along with the header, since the toolbar is drawn only where there is a
 * header.
 */
const withoutHeader: string[] = ['conversation', 'rooms', 'home']
/**
 * These keep the header and lose only the toolbar under it.
 */
const withoutToolbar: string[] = ['form', 'booking', 'media', 'meeting']

export interface SkeletonLayoutProps {
  /** Whoever asks for one that is not there gets rows. */
  variant: string
  /** With a header, as a whole page has. */
  page?: boolean
  /** For a panel or a dialog. */
  compact?: boolean
}

/** Quiet shapes where the words and pictures of a page will be. */
export function SkeletonLayout({ variant, page = false, compact = false }: SkeletonLayoutProps) {
  // Looks at the table's own keys only. With a plain lookup a name such as "toString" would find
  // the method every object inherits, and that would be drawn instead of the rows.
  const draw: (compact: boolean) => ReactNode = Object.hasOwn(contents, variant)
    ? contents[variant as SkeletonVariant]
    : contents.rows
  // Two conditions must hold: a whole page was asked for, and the variant is not one that goes
  // without. "mail" as a page gets header and toolbar, "home" as a page gets neither, and "mail"
  // in a dialog without `page` gets neither.
  const hasHeader = page && !withoutHeader.includes(variant)
  // A compact layout has no side lists, so that the main part keeps the whole width. Full-size
  // "rooms" is the one variant with three areas: list, main and members. "mail" and "settings"
  // have the first two.
  const isSplit = split.includes(variant) && !compact
  const hasMembers = variant === 'rooms' && !compact
  return (
    <div aria-hidden className="content-skeleton-layout">
      {hasHeader && (
        <Box is="header">
          <Box is="copy">
            <Title />
            <SkeletonBar />
          </Box>
          <Block is="action" />
        </Box>
      )}
      {hasHeader && !withoutToolbar.includes(variant) && (
        <Box is="toolbar">
          <Block is="search" />
          <SkeletonBar className="content-skeleton-filter" />
          <SkeletonBar className="content-skeleton-filter" />
        </Box>
      )}
      <Box is={classNames('body', isSplit && 'split', hasMembers && 'rooms-split')}>
        {isSplit && (
          <Box is="nav">
            <Block is="search" />
            <Rows compact />
          </Box>
        )}
        <Box is="main">{draw(compact)}</Box>
        {hasMembers && (
          <Box is="room-members">
            <Title />
            <Rows compact />
          </Box>
        )}
      </Box>
    </div>
  )
}
