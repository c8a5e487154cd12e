/*
 * Parses each JSON text it receives and posts the value back.
 */
import { readJson } from '@/kernel/json'

addEventListener('message', ({ data }: MessageEvent<string>) => postMessage(readJson(data)))
