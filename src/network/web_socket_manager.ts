import { reactive } from 'vue'
import { readJson, writeJson } from '@/kernel/json'
import { logger, reportError } from '@/kernel/logger'
import { ApiUrls } from './api_urls'
import { PushLine } from './push_line'

type Payload = Record<string, unknown>

const HEARTBEAT = 20_000
/** A line that has no answer to a ping for so long is dead, even if the phone has not noticed. */
const PATIENCE = 10_000
/** How long a line may take to open. */
const OPENING = 20_000
/** How long received frames may hold up the page before it is drawn again. */
const SLICE = 8

const isEmpty = (payload: Payload) => !Object.keys(payload).length
const nextFrame = (work: () => void) => (document.hidden ? setTimeout(work) : requestAnimationFrame(work))

/** The one push channel of the run: opened at start, for guests and players alike, and reopened whenever it drops. */
export class WebSocketManager {
  static readonly instace = new WebSocketManager()

  /** Takes every frame that is not a pong. */
  static onFrame: (frame: { type: string; payload: unknown }) => void = () => {}

  serverUrl = ''
  readonly reconnectDelay = 1000
  initPayload: Payload = {}
  channelKey = ''

  private readonly state = reactive({ isConnected: false })
  private manualClose = false
  private channel: PushLine | null = null
  /** What a guest had to say while there was no line. */
  private unsaid: Payload = {}
  private heartbeatTimer: ReturnType<typeof setInterval> | undefined
  private answerTimer: ReturnType<typeof setTimeout> | undefined
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private received: string[] = []

  private constructor() {
    // A hidden page draws no frame, and would keep what waits for the next one.
    globalThis.document?.addEventListener('visibilitychange', () => this.dispatch())
  }

  get isConnected() {
    return this.state.isConnected
  }

  init() {
    const scheme =
      globalThis.location?.protocol === 'http:' && location.host === ApiUrls.baseDomainUrl ? 'ws' : 'wss'
    this.serverUrl = `${scheme}://${ApiUrls.baseDomainUrl}/api/websocket`
    this.manualClose = false
    this.startConnection()
  }

  /** Opens a fresh connection after the delay; asked for again in the meantime, it stays with one. */
  reconnect() {
    this.manualClose = false
    this.reconnectTimer ??= setTimeout(() => this.startConnection(), this.reconnectDelay)
  }

  disconnect() {
    logger.logs('断开连接')
    this.manualClose = true
    // What still waits may have been meant for a player who has just left.
    this.received = []
    this.drop()
  }

  /** Tells the server who plays; said again after every reconnection, unless it is empty. */
  async sendAccessToken(payload: Payload) {
    this.initPayload = payload
    this.unsaid = {}
    this.sendInit(payload)
  }

  /** Tells the server which site a guest looks at, once. */
  async sendPlatformInfo(payload: Payload) {
    this.unsaid = payload
    this.sendInit(payload)
  }

  subcribeChannel(roomKey: string) {
    this.channelKey = roomKey
    this.send({ type: 'subscribe_chat_room', keys: [roomKey] })
  }

  unSucribeChannel(roomKey: string) {
    this.send({ type: 'complete_chat_room', keys: [roomKey] })
  }

  sendHeartbeat() {
    if (!this.isConnected) return
    this.send({ type: 'ping' })
    logger.logs('处理心跳消息到服务器{"type":"ping"}')
    this.answerTimer ??= setTimeout(() => this.startConnection(), PATIENCE)
  }

  private sendInit(payload: Payload) {
    try {
      if (!this.send({ type: 'connection_init', payload })) return
      this.unsaid = {}
      logger.logs('处理连接成功-发送登录信息')
    } catch (error) {
      logger.logs(`连接异常错误: ${String(error)}`)
      this.lost()
    }
  }

  /** Says nothing to a connection that is being made: as soon as it stands, it is told all that still holds. */
  private send(frame: Payload): boolean {
    if (this.channel?.state === 'connecting') return false
    if (this.channel?.state !== 'open') throw new Error('The push channel is not open')
    this.channel.send(writeJson(frame))
    return true
  }

  private startConnection() {
    this.drop()
    const channel = new PushLine(this.serverUrl)
    this.channel = channel
    channel.onopen = () => {
      if (this.channel === channel) this.opened()
    }
    channel.onframes = (frames) => {
      if (this.channel === channel) this.receive(frames)
    }
    channel.onclose = () => {
      if (this.channel !== channel) return
      logger.logs('WebSocket 连接已关闭')
      this.lost()
    }
    this.answerTimer = setTimeout(() => this.startConnection(), OPENING)
  }

  private opened() {
    logger.logs('===建立连接===')
    this.heard()
    this.state.isConnected = true
    this.heartbeatTimer = setInterval(() => this.sendHeartbeat(), HEARTBEAT)
    const payload = isEmpty(this.initPayload) ? this.unsaid : this.initPayload
    if (!isEmpty(payload)) this.sendInit(payload)
    if (this.channelKey) this.subcribeChannel(this.channelKey)
  }

  private lost() {
    this.rest()
    if (!this.manualClose) this.reconnect()
  }

  /** Ends the current connection; whatever it still reports concerns nobody. */
  private drop() {
    this.rest()
    clearTimeout(this.reconnectTimer)
    this.reconnectTimer = undefined
    // Also one that is still being made: until it ends, Chromium opens no other to the same server.
    this.channel?.close()
    this.channel = null
  }

  private rest() {
    this.state.isConnected = false
    clearInterval(this.heartbeatTimer)
    this.heard()
  }

  private heard() {
    clearTimeout(this.answerTimer)
    this.answerTimer = undefined
  }

  private receive(frames: string[]) {
    this.heard()
    if (!this.received.length) nextFrame(() => this.dispatch())
    this.received.push(...frames)
  }

  /** A burst is worked off in slices, with the page drawn between them. */
  private dispatch() {
    const end = document.hidden ? Infinity : performance.now() + SLICE
    let done = 0
    while (done < this.received.length && (done === 0 || performance.now() < end))
      try {
        const frame = readJson(this.received[done++]!) as { type: string; payload: unknown }
        if (frame.type !== 'pong') WebSocketManager.onFrame(frame)
      } catch (error) {
        reportError(error)
      }
    this.received = this.received.slice(done)
    if (this.received.length) nextFrame(() => this.dispatch())
  }
}
