import './Mentions.css'
import { splitLinks } from '#client/chat/splitLinks.ts'

/** Plain words, in which the addresses of pages lead there. */
export const LinkedText = ({ text }: { text: string }) =>
  splitLinks(text).map(({ text, address }, at) =>
    address ? (
      <a key={at} href={address} target="_blank" rel="noreferrer" dir="ltr" className="message-link">
        {text}
      </a>
    ) : (
      text
    ),
  )
