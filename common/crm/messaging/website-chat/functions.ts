import { change, read } from '#common/core/functions.ts'
import type { Language } from '#common/core/text/language.ts'

/** Where the chat pages of the workspace are: the id of a gateway follows. */
export const readGatewayAddress = read<(input: object) => { address: string }>()

// What visitors do on such a page. Whoever has the token of a session goes on in it.

/** What the page knows before anybody has written. */
export interface ChatGateway {
  workspace: string
  id: string
  label: string
  /** The website that may show it. */
  origin: string
  language: Language | 'auto'
  isOpen: boolean
  filesPerMessage: number
  fileBytes: number
}

export interface VisitorFile {
  name: string
  size: number
}
export interface VisitorMessage {
  id: string
  /** What the browser called it that has sent it. */
  message_id?: string
  isMine: boolean
  /** Nobody knows yet whether the visitor has got it. */
  isNew?: true
  body: string
  files: VisitorFile[]
  created_date: string
}
export interface VisitorChat {
  messages: VisitorMessage[]
  /** There are older ones. */
  hasMore: boolean
}

export interface Written {
  /** Made by the page: however often it has to send a message, it is there once. */
  message_id: string
  body: string
}

/** The first message, which begins a session with a token of the page's own making. */
export const beginWebsiteChat =
  change<(input: Written & { workspace: string; gateway_id: string; token: string }) => VisitorMessage>()
export const writeToWebsiteChat = change<(input: Written & { token: string; files?: string[] }) => VisitorMessage>()
/** The newest messages, or those before one. */
export const readWebsiteChat = read<(input: { token: string; before?: string }) => VisitorChat>()
/** The page has shown these. */
export const confirmWebsiteMessages =
  change<(input: { token: string; message_ids: string[] }) => { confirmed: number }>()
/** Lets the visitor send files with their next messages. */
export const grantChatFiles = change<(input: { token: string }) => { upload_grant: string }>()
