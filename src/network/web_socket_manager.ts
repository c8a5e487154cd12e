import { reactive } from 'vue'
import { readJson, writeJson } from '@/kernel/json'
import { logger, reportError } from '@/kernel/logger'
import { settings } from '@/platform/settings'
import { ApiUrls } from './api_urls'
import { PushLine } from './push_line'

type Payload = Record<string, unknown>

const HEARTBEAT = 20_000
/**
 * A line that has no answer to a ping for so long is dead, even if the phone has not noticed; unless this server
 * answers none.
 */
const PING_TIMEOUT = 10_000
/** How long a line may take to open. */
const OPENING = 20_000
/** How long anybody waits for the answer to a ping. */
const MOMENT = 2000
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

  private readonly _state = reactive({ isConnected: false })
  private _manualClose = false
  private _answersPings = false
  private _channel: PushLine | null = null
  /** What a guest had to say while there was no line. */
  private _unsaid: Payload = {}
  private _heartbeatTimer: ReturnType<typeof setInterval> | undefined
  private _answerTimer: ReturnType<typeof setTimeout> | undefined
  private _reconnectTimer: ReturnType<typeof setTimeout> | undefined
  private _received: string[] = []
  /** What is done when the pings on their way have their answers, in their order. */
  private _answered: (() => void)[] = []

  private constructor() {
    // A hidden page draws no frame, and would keep what waits for the next one.
    globalThis.document?.addEventListener('visibilitychange', () => this._dispatch())
  }

  get isConnected() {
    return this._state.isConnected
  }

  init() {
    const scheme = settings.server.startsWith('http:') ? 'ws' : 'wss'
    this.serverUrl = `${scheme}://${ApiUrls.baseDomainUrl}/api/websocket`
    this._manualClose = false
    this._startConnection()
  }

  /**
   * Opens a fresh connection after the delay. One that is being made already is left alone: whoever asks again and again
   * would get none at all.
   */
  reconnect() {
    this._manualClose = false
    if (this._channel?.state === 'connecting') return
    this._reconnectTimer ??= setTimeout(() => this._startConnection(), this.reconnectDelay)
  }

  disconnect() {
    logger.logs('断开连接')
    this._manualClose = true
    // What still waits may have been meant for a player who has just left.
    this._received = []
    this._drop()
  }

  /** Tells the server who plays; said again after every reconnection, unless it is empty. */
  async sendAccessToken(payload: Payload) {
    this.initPayload = payload
    this._unsaid = {}
    this._sendInit(payload)
  }

  /** Tells the server which site a guest looks at, once. */
  async sendPlatformInfo(payload: Payload) {
    this._unsaid = payload
    this._sendInit(payload)
  }

  subcribeChannel(roomKey: string) {
    this.channelKey = roomKey
    this._send({ type: 'subscribe_chat_room', keys: [roomKey] })
  }

  unSucribeChannel(roomKey: string) {
    this._send({ type: 'complete_chat_room', keys: [roomKey] })
  }

  sendHeartbeat() {
    if (!this.isConnected) return
    this._ping()
    logger.logs('处理心跳消息到服务器{"type":"ping"}')
    if (this._answersPings) this._answerTimer ??= setTimeout(() => this._startConnection(), PING_TIMEOUT)
  }

  /**
   * Ends once the server has taken up all that it has been told, the room before all: what is asked for from then on has
   * all that had not been pushed. Nobody waits for a line that is down.
   */
  async settled() {
    if (!this.isConnected) return
    await new Promise<void>((done) => {
      this._ping(done)
      setTimeout(done, MOMENT)
    })
  }

  private _ping(answered = () => {}) {
    this._answered.push(answered)
    this._send({ type: 'ping' })
  }

  private _sendInit(payload: Payload) {
    try {
      if (!this._send({ type: 'connection_init', payload })) return
      this._unsaid = {}
      logger.logs('处理连接成功-发送登录信息')
    } catch (error) {
      logger.logs(`连接异常错误: ${String(error)}`)
      this._lost()
    }
  }

  /** Says nothing to a connection that is being made: as soon as it stands, it is told all that still holds. */
  private _send(frame: Payload): boolean {
    if (this._channel?.state === 'connecting') return false
    if (this._channel?.state !== 'open') throw new Error('The push channel is not open')
    this._channel.send(writeJson(frame))
    return true
  }

  private _startConnection() {
    this._drop()
    const channel = new PushLine(this.serverUrl)
    this._channel = channel
    channel.onopen = () => {
      if (this._channel === channel) this._opened()
    }
    channel.onframes = (frames) => {
      if (this._channel === channel) this._receive(frames)
    }
    channel.onclose = () => {
      if (this._channel !== channel) return
      logger.logs('WebSocket 连接已关闭')
      this._lost()
    }
    this._answerTimer = setTimeout(() => this._startConnection(), OPENING)
  }

  private _opened() {
    logger.logs('===建立连接===')
    this._clearAnswerTimer()
    this._state.isConnected = true
    this._heartbeatTimer = setInterval(() => this.sendHeartbeat(), HEARTBEAT)
    const payload = isEmpty(this.initPayload) ? this._unsaid : this.initPayload
    if (!isEmpty(payload)) this._sendInit(payload)
    if (this.channelKey) this.subcribeChannel(this.channelKey)
  }

  private _lost() {
    this._rest()
    if (!this._manualClose) this.reconnect()
  }

  /** Ends the current connection; whatever it still reports concerns nobody. */
  private _drop() {
    this._rest()
    clearTimeout(this._reconnectTimer)
    this._reconnectTimer = undefined
    // Also one that is still being made: until it ends, Chromium opens no other to the same server.
    this._channel?.close()
    this._channel = null
  }

  private _rest() {
    this._state.isConnected = false
    clearInterval(this._heartbeatTimer)
    for (const answered of this._answered.splice(0)) answered()
    this._clearAnswerTimer()
  }

  private _clearAnswerTimer() {
    clearTimeout(this._answerTimer)
    this._answerTimer = undefined
  }

  private _receive(frames: string[]) {
    this._clearAnswerTimer()
    if (!this._received.length) nextFrame(() => this._dispatch())
    this._received.push(...frames)
  }

  /** A burst is worked off in slices, with the page drawn between them. */
  private _dispatch() {
    const end = document.hidden ? Infinity : performance.now() + SLICE
    let done = 0
    while (done < this._received.length && (done === 0 || performance.now() < end))
      try {
        const frame = readJson(this._received[done++]!) as { type: string; payload: unknown }
        if (frame.type === 'pong') {
          this._answersPings = true
          this._answered.shift()?.()
        } else WebSocketManager.onFrame(frame)
      } catch (error) {
        reportError(error)
      }
    this._received = this._received.slice(done)
    if (this._received.length) nextFrame(() => this._dispatch())
  }
}
