import { Face } from '#client/ui/people/PersonAvatar.tsx'

interface MeetVideoTileProps {
  name: string
  picture?: string | null
  status: string
}

/** Where somebody will be seen once they are there. */
export const MeetVideoTile = ({ name, picture, status }: MeetVideoTileProps) => (
  <li className="meet-tile">
    <Face name={name} src={picture} size={44} />
    <b dir="auto" className="truncate">
      {name}
    </b>
    <small>{status}</small>
  </li>
)
