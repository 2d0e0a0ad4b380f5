import { foldText } from '#client/ui/command/searchText.ts'
import { ICON_ALIASES } from '#client/ui/icons/registry/iconAliases.ts'
import {
  ICON_GROUPS,
  ICON_METADATA,
  type IconGroup,
  type IconMetadata,
} from '#client/ui/icons/registry/iconMetadata.ts'
import { productIconName } from '#client/ui/icons/registry/iconNames.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

// What people choose icons by. It comes with the first picker that they meet.

const entries = Object.entries(ICON_METADATA).map(([key, meta]) => ({
  meta,
  names: [productIconName(key), ...(ICON_ALIASES[key]?.split(' ') ?? [])],
}))
const byName = new Map(entries.flatMap(entry => entry.names.map(name => [name, entry] as const)))
const order = new Map(entries.map(({ names }, at) => [names[0]!, at]))

/** What is known about the icon of this name. All names of one icon lead to the same record. */
export const iconMeta = (name: string): IconMetadata | undefined => byName.get(name)?.meta

export const iconLabel = (name: string, language: Language = 'en') => {
  const meta = iconMeta(name)
  return meta ? pickLanguageText(language, ...meta.label) : name
}

/** "RiridaFolderOpen" reads as words. */
const foldName = (name: string) => foldText(name.replace(/(?<=[a-z])(?=[A-Z])/g, ' '))

interface SearchTerms {
  labels: string[]
  descriptions: string[]
  names: string[]
  keywords: string[]
  all: string[]
}

const knownTerms = new Map<string, SearchTerms>()

function termsOf(name: string) {
  let terms = knownTerms.get(name)
  if (!terms) {
    const { meta, names } = byName.get(name) ?? { names: [name] }
    const labels = (meta?.label ?? [name]).map(foldName)
    const descriptions = (meta?.description ?? []).map(foldText)
    const words = [name, ...names].map(foldName)
    const keywords = meta?.keywords.split(' ').map(foldText) ?? []
    terms = { labels, descriptions, names: words, keywords, all: [...labels, ...descriptions, ...words, ...keywords] }
    knownTerms.set(name, terms)
  }
  return terms
}

/** How well an icon answers a normalized query: -1 for not at all. */
function iconSearchScore(name: string, query: string) {
  if (!query) return 0
  const { labels, descriptions, names, keywords, all } = termsOf(name)
  if (!query.split(' ').every(word => all.some(term => term.includes(word)))) return -1
  if (labels.includes(query)) return 100
  if (descriptions.includes(query)) return 90
  if (names.includes(query)) return 85
  if (labels.some(label => label.startsWith(query))) return 80
  if (keywords.includes(query)) return 70
  return all.some(term => term.includes(query)) ? 60 : 50
}

/** The names that answer the query in any of the three languages, the best first. */
export function searchIcons(names: readonly string[], query: string, excludeIcons: readonly string[] = []) {
  const wanted = foldName(query)
  return names
    .filter(name => !excludeIcons.includes(name))
    .map(name => ({ name, score: iconSearchScore(name, wanted) }))
    .filter(({ score }) => score >= 0)
    .toSorted((a, b) => b.score - a.score)
    .map(({ name }) => name)
}

/** The names under the headings of their groups. Work goes through its states in order; all else is sorted by label. */
export function groupIcons(names: readonly string[], language: Language) {
  const { compare } = new Intl.Collator(language)
  return (Object.keys(ICON_GROUPS) as IconGroup[])
    .map(id => ({
      id,
      label: pickLanguageText(language, ...ICON_GROUPS[id]),
      names: names
        .filter(name => iconMeta(name)?.group === id)
        .toSorted((a, b) =>
          id === 'workflow'
            ? (order.get(a) ?? -1) - (order.get(b) ?? -1)
            : compare(iconLabel(a, language), iconLabel(b, language)),
        ),
    }))
    .filter(group => group.names.length > 0)
}

const productNames = (keys: string) => keys.split(' ').map(productIconName)

/** What an icon can be chosen from if a screen has no list of its own. */
export const PRODUCT_ICON_NAMES = productNames(
  'tasks inbox chat docs calendar meet clips forms automations remote timesheets vault attendance people home apps ' +
    'spaces folder folderOpen dashboard canvas templates settings search notifications security provider branding ' +
    'domain ai voice briefing workflow teams roles bug activity list board roadmap channels layers mail phone user ' +
    'briefcase target rocket lightbulb book graduation headphones camera cloud database server laptop smartphone ' +
    'network package cart store truck factory landmark wallet money receipt heart handshake star award trophy flag ' +
    'bookmark tag pin location map route compass leaf trees mountain waves sun moon coffee flame puzzle shapes ' +
    'archive lock eye history filter link attachment megaphone code',
)

/** For the states of work. */
export const STATUS_ICON_NAMES = Object.keys(ICON_METADATA)
  .filter(key => ICON_METADATA[key]!.group === 'workflow')
  .map(productIconName)

/** For spaces, lists and channels, beginning with the icon that a space has by itself. */
export const iconPickerEntries: readonly string[] = (
  'WorkspacesOutline ListChecks Folder Briefcase Target Rocket Lightbulb Star Heart Flag Bookmark Tag Calendar Clock ' +
  'Home Inbox MessageSquare Mail Phone Video Users User Handshake Megaphone Headset Bell FileText BookOpen ' +
  'ClipboardList StickyNote GraduationCap Palette Brush PenTool Image Camera Clapperboard Headphones Mic Code2 Bug ' +
  'GitBranch Database Server Cloud Laptop Smartphone Network Globe ShieldCheck LockKeyhole KeyRound Sparkles Brain ' +
  'Bot Zap Workflow Settings Gauge BarChart3 LineChart PieChart Table Columns3 GanttChartSquare Layers3 Archive ' +
  'Package ShoppingCart Store Truck Factory Landmark Building2 WalletCards Banknote CreditCard Coins ReceiptText ' +
  'Calculator Award Trophy Crown PartyPopper Map MapPin Route Compass Plane Leaf Sprout Trees Mountain Waves Sun ' +
  'Moon Coffee Flame Puzzle Shapes Diamond Dices Scissors Shirt Hash'
).split(' ')
