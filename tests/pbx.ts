import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { type AddressInfo, createServer, type Socket } from 'node:net'

type Fields = Record<string, string>

const write = (socket: Socket, fields: Fields) =>
  socket.write(
    `${Object.entries(fields)
      .map(([name, value]) => `${name}: ${value}\r\n`)
      .join('')}\r\n`,
  )

/** Stands for an Asterisk: it speaks its manager interface with whoever signs in as "ririda", and tells what tests let happen. */
export async function openPbx(secret = 'open sesame') {
  const listeners = new Set<Socket>()
  const channels = new Map<string, Fields>()
  /** The calls that it was asked to place. */
  const placed: Fields[] = []
  const tell = (event: Fields) => listeners.forEach(socket => write(socket, event))
  const change = (id: string, Event: string, more: Fields = {}) => {
    const channel = { ...channels.get(id), ...more }
    channels.set(id, channel)
    tell({ Event, ...channel })
  }
  const open = (id: string, linked: string, endpoint: string, more: Fields = {}) =>
    change(id, 'Newchannel', {
      Channel: `PJSIP/${endpoint}-0000001a`,
      ChannelStateDesc: 'Ring',
      Uniqueid: id,
      Linkedid: linked,
      ...more,
    })
  const close = (id: string) => {
    change(id, 'Hangup')
    channels.delete(id)
  }

  const answers: Record<string, (socket: Socket, asked: Fields) => void> = {
    Challenge: (socket, { ActionID = '' }) => write(socket, { Response: 'Success', ActionID, Challenge: '4711' }),
    Login(socket, { ActionID = '', Username, Key }) {
      const right = createHash('md5').update(`4711${secret}`).digest('hex')
      const isRight = Username === 'ririda' && Key === right
      write(socket, { Response: isRight ? 'Success' : 'Error', ActionID, Message: 'Authentication' })
      if (isRight) listeners.add(socket)
    },
    CoreShowChannels(socket, { ActionID = '' }) {
      write(socket, { Response: 'Success', ActionID })
      for (const channel of channels.values()) write(socket, { Event: 'CoreShowChannel', ActionID, ...channel })
      write(socket, { Event: 'CoreShowChannelsComplete', ActionID })
    },
    Ping: (socket, { ActionID = '' }) => write(socket, { Response: 'Success', ActionID }),
    Originate(socket, asked) {
      placed.push(asked)
      write(socket, { Response: 'Success', ActionID: asked.ActionID! })
      open(asked.ChannelId!, asked.ChannelId!, asked.Channel!.replace('PJSIP/', ''))
    },
  }
  const server = createServer(socket => {
    let rest = ''
    socket.write('Asterisk Call Manager/9.0.0\r\n')
    socket.setEncoding('utf8').on('data', (text: string) => {
      const blocks = (rest + text).split('\r\n\r\n')
      rest = blocks.pop()!
      for (const block of blocks) {
        const asked = Object.fromEntries(block.split('\r\n').map(line => line.split(/: (.*)/s, 2))) as Fields
        answers[asked.Action!]?.(socket, asked)
      }
    })
    socket.on('error', () => {}).on('close', () => listeners.delete(socket))
  }).listen(0, '127.0.0.1')
  await once(server, 'listening')

  return {
    host: `127.0.0.1:${(server.address() as AddressInfo).port}`,
    placed,
    /** Somebody calls from outside. */
    ring: (id: string, CallerIDNum: string) => open(id, id, 'provider', { CallerIDNum }),
    /** A colleague answers them. */
    answer(id: string, extension: string) {
      open(`${id}-${extension}`, id, extension)
      change(`${id}-${extension}`, 'BridgeEnter', { ChannelStateDesc: 'Up' })
    },
    hangUp(id: string) {
      for (const [each, { Linkedid }] of channels) if (Linkedid === id && each !== id) close(each)
      close(id)
    },
    /** The dialplan has recorded a call. */
    keep: (id: string, File: string, Consent: string) =>
      tell({ Event: 'UserEvent', UserEvent: 'RiridaRecording', Linkedid: id, File, Consent }),
    /** The colleague picks up, for whom it has placed a call, and then the customer. */
    pickUp: (id: string) => tell({ Event: 'OriginateResponse', ActionID: id, Response: 'Success', Uniqueid: id }),
    connect: (id: string) => change(id, 'BridgeEnter'),
    stop() {
      for (const socket of listeners) socket.destroy()
      server.close()
    },
  }
}
