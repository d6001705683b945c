// biome-ignore-all lint/suspicious/noTemplateCurlyInString: the texts are scripts
import { later, surroundings } from './testSurroundings'

describe('the language', () => {
  const cases: [name: string, text: string, result: unknown][] = [
    ['arithmetic and templates', "var a=1; let b=2; return `${a+b}-${'x'.repeat(3)}`;", '3-xxx'],
    [
      'destructuring, spread, defaults',
      'const {a,b:{c=5,...r},...q}={a:1,b:{d:2,e:3},z:9}; const [x,,y=7,...t]=[1,2,undefined,4,5]; const f=(p,{k}={k:8},...m)=>p+k+m.length; return JSON.stringify([a,c,r,q,x,y,t,f(1),f(1,{k:2},3,4),Math.max(...[1,5,3])]);',
      '[1,5,{"d":2,"e":3},{"z":9},1,7,[4,5],9,5,5]',
    ],
    [
      'optional chains, ??, **',
      "const o={a:{b:()=>4}}; return JSON.stringify([o?.a?.b?.(), o.x?.y.z.w ?? 'n', o.x?.(), 0??1, 0||1, 2**3]);",
      '[4,"n",null,0,1,8]',
    ],
    ['a wait in a loop', 'let s=0; for (let i=0;i<3;i++){ s+=await host.later(i); } return s;', 3],
    [
      'a failed wait in try',
      "let l=''; try { await host.fail('bad'); l+='no'; } catch(e){ l+=e.message; } finally { l+='!'; } return l;",
      'bad!',
    ],
    [
      'return out of try, loops with labels',
      'outer: for (const x of [1,2,3]) { for (const k in {a:1,b:2}) { if (x==2) continue outer; if (x==3) { try { return x+k; } finally { globValue.fin=1; } } } }',
      '3a',
    ],
    [
      'a variable for each turn',
      'const fs=[]; for (let i=0;i<3;i++) fs.push(()=>i); return fs.map(f=>f()).join();',
      '0,1,2',
    ],
    [
      'the same in for of',
      'const fs=[]; for (const i of [4,5]) { const j=i*2; fs.push(()=>i+j) } return fs.map(f=>f()).join();',
      '12,15',
    ],
    ['an undeclared name is global', 'undecl = 41; return undecl+1;', 42],
    ['a name of the surroundings replaced', 'helper = function(x){return x*2}; return helper(4);', 8],
    [
      'a handler in the state',
      "expression.f=async function(){ globValue.data.total = (await host.later(20)) + 1; return ''; }; await expression.f(); return globValue.data.total;",
      21,
    ],
    [
      'the text of a function',
      "expression.g=async (a,b)=>{ return a+b }; return (''+expression.g).replace(/\\s/g,'');",
      'async(a,b)=>{returna+b}',
    ],
    [
      'dates, patterns, JSON, callbacks',
      "const d=new Date(2020,1,29); return [d.getFullYear(),'a1b22'.replace(/\\d+/g,m=>'<'+m+'>'),[3,10,2].sort((a,b)=>a-b).join('|'),JSON.parse('{\"q\":[1]}').q[0],parseInt('12px')].join(';');",
      '2020;a<1>b<22>;2|3|10;1;12',
    ],
    [
      'gathered promises',
      'return (await Promise.all([1,2,3].map(async x=>{ await host.later(0); return x*x; }))).join();',
      '1,4,9',
    ],
    [
      'switch, do while, comma, void, typeof',
      'let n=0; do { switch(n){case 0: n+=1; case 1: n+=2; break; default: n+=10} } while(n<10); return [n, typeof nope, void 0===undefined, (1,2)].join();',
      '13,undefined,true,2',
    ],
    [
      'functions above their declaration, arguments',
      'return fib(10)+h(1,2,3); function fib(n){return n<2?n:fib(n-1)+fib(n-2)} function h(){return arguments.length}',
      58,
    ],
    [
      'loose equality of server texts',
      "return [('1'==1), (null==undefined), ('abc'>'abb'), ('10'>9)].join();",
      'true,true,true,true',
    ],
    [
      'methods in other letter cases',
      "return new Date(0).toisostring() + 'aXa'.replaceall('a','$1') + 'x'.TOUPPERCASE()",
      '1970-01-01T00:00:00.000Z$1X$1X',
    ],
    [
      'a wait in a plain function',
      'function f(x){ const y = 1 + await host.later(x) * 2; return y } return await f(4)',
      9,
    ],
    [
      'without a need to wait the value comes at once',
      'return [3,1,2].sort(function(a,b){ return await a - await b }).join()',
      '1,2,3',
    ],
    [
      'list callbacks that wait',
      'const seen=[]; [1,2].forEach(function(x){ seen.push(await host.later(x, 5 - x)) }); const big=[1,2,3].filter(x => await host.later(x) > 1); return seen.concat(big, [1,2].reduce((a,x)=>a+await host.later(x), 10)).join()',
      '1,2,2,3,13',
    ],
    [
      'waits in every part of an expression',
      "const o={f(a,b){return this.k+a+b},k:1}; const x=o.f(await host.later(2), 3) + (await host.later(0) || await host.later(5)) + (await host.later(1) ? `${await host.later(7)}` : 'no'); const y=[1,...await host.later([2,3]),{z:await host.later(4)}.z]; let n; n ??= await host.later(6); n += await host.later(1); return x+y+n",
      '1171,2,3,47',
    ],
    [
      'finally parts run on break, continue and return',
      "const l=[]; for (const x of [1,2,3,4]) { try { if (x==1) continue; if (x==3) break; l.push(x) } finally { l.push('f'+x) } } const f=()=>{ try { try { return 'r' } finally { l.push('a') } } finally { l.push('b') } }; l.push(f()); return l.join()",
      'f1,2,f2,f3,a,b,r',
    ],
    [
      'an error passes finally to the next catch',
      "let l=''; try { try { throw new Error('x') } finally { l+='f' } } catch (e) { l+=e.message } return l",
      'fx',
    ],
    ['a labelled block', "let l=''; a: { l+='1'; for(;;) { break } if (l) break a; l+='2' } return l", '1'],
  ]
  test.each(cases)('%s', async (_, text, result) => {
    expect(await surroundings().run(text)).toBe(result)
  })

  test.each([
    ['class A {}', 'class'],
    ['function* g(){ yield 1 }', 'function*'],
    ['with (a) {}', 'with'],
    ["return import('x')", 'import'],
    ['return { get a() { return 1 } }', 'get'],
  ])('%s is refused by its name', async (text, name) => {
    await expect(surroundings().run(text)).rejects.toThrow(`"${name}" can not be used here`)
  })

  test.each([
    ['2024-01-02', '2024-01-02T00:00:00.000Z'],
    ['2024-01-02T10:00', '2024-01-02T02:00:00.000Z'],
    ['2024-01-02T10:00:00+0900', '2024-01-02T01:00:00.000Z'],
    ['2024/01/02', '2024-01-01T16:00:00.000Z'],
    ['2024.01.02', '2024-01-01T16:00:00.000Z'],
    ['2024-1-2', '2024-01-01T16:00:00.000Z'],
    ['2024-01-02 10:30:05.5', '2024-01-02T02:30:05.500Z'],
    ['1/2/24 12:05 am', '2024-01-01T16:05:00.000Z'],
    ['Jan 2, 2024 10:30 PM', '2024-01-02T14:30:00.000Z'],
    ['2 January 2024 24:00 UTC+9', '2024-01-02T15:00:00.000Z'],
    ['Tue Jan 02 2024 00:00:00 GMT+0800 (Ulaanbaatar (Standard) Time)', '2024-01-01T16:00:00.000Z'],
    ['2024/02/31', '2024-03-01T16:00:00.000Z'],
    ...['', 'soon', '2024/13/01', '2024-01-02 25:00', '2 of 2024', '2024-01-02 --'].map((text) => [text, null]),
  ])('every engine reads the date %j as browsers do', async (text, instant) => {
    const date = new Date(instant ?? Number.NaN).getTime()
    const { run } = surroundings({ text })
    expect(await run('return [Date.parse(text), new Date(text).getTime(), +new Date(new Date(text))]')).toEqual([
      date,
      date,
      date,
    ])
  })

  test('lists have the methods that some engines lack', async () => {
    const own = Object.getOwnPropertyDescriptor(Array.prototype, 'toSorted')
    Reflect.deleteProperty(Array.prototype, 'toSorted')
    try {
      expect(await surroundings().run('const l = [3, 1, 2]; return [l.toSorted(), l].join()')).toBe('1,2,3,3,1,2')
    } finally {
      if (own) Object.defineProperty(Array.prototype, 'toSorted', own)
    }
  })

  test('what waits goes on once, whoever answers', async () => {
    expect(
      await surroundings().run(
        'let n = 0; await { then(ok) { ok(); ok(); ok() } }; n++; await host.later(1); return n',
      ),
    ).toBe(1)
  })

  test('a record that was replaced during a wait gets the value', async () => {
    const { records, run } = surroundings()
    const written = run(
      "globValue.data.rows[0].price = await host.later(5, 10); globValue.data.list.push(await host.later(6)); return ''",
    )
    records.globValue.data = { rows: [{}], list: [] }
    await later(0, 5)
    records.globValue.data = { rows: [{ name: 'new' }], list: [] }
    await written
    expect(records.globValue.data).toEqual({ rows: [{ name: 'new', price: 5 }], list: [6] })
  })

  test('what a script declares at its top, and simply in functions, is there for the next one', async () => {
    const { run } = surroundings()
    await run(
      "var first = 1 + 1; let own = 1; function f(){ var second = '2', third; var other = first * 2; third = 3 } f(); first++",
    )
    expect(await run('return [first, second, third, typeof own, typeof other].join()')).toBe(
      '3,2,3,undefined,undefined',
    )
  })
})

describe('nothing of the app is in reach', () => {
  test.each([
    "return [].constructor.constructor('return globalThis')()",
    "return (()=>{}).constructor('return globalThis')()",
    "return await (async()=>{}).constructor('return globalThis')()",
    "return host.later.constructor('return globalThis')()",
    "const k='const'+'ructor'; return host.later[k]('return globalThis')()",
    "let n=0; const k={toString(){return n++ ? 'constructor':'name'}}; const f=host.later[k]; return (typeof f=='function'? f: host.later[k])('return globalThis')()",
    "const {constructor:C}=()=>{}; return C('return globalThis')()",
    "const {...all}=()=>{}; return all.constructor('return globalThis')()",
    "try { null.x } catch(e) { return e.constructor.constructor('return globalThis')() }",
    "return Object.getOwnPropertyDescriptor(Object.getPrototypeOf(()=>{}),'constructor').value('return globalThis')()",
    "return Reflect.get(()=>{}, 'constructor')('return globalThis')()",
    'return (function(){return this})()',
    "return ['return globalThis'].map(Function)[0]()",
    "return Object.entries(Object.getOwnPropertyDescriptors(Object.getPrototypeOf(()=>{}))).find(e=>e[0]=='constructor')[1].value('return globalThis')()",
    'globValue.__proto__.polluted=1; return 0',
    "globValue['__proto__'].polluted=1; return 0",
    '({}).__proto__.polluted=1; return 0',
    'Object.prototype.polluted=1; return 0',
    '({}).constructor.prototype.polluted=1; return 0',
    'Object.assign(Object.getPrototypeOf({}),{polluted:1}); return 0',
    "Object.defineProperty(Object.getPrototypeOf(globValue),'polluted',{value:1,configurable:true}); return 0",
    'Array.prototype.pushx=1; return 0',
    "JSON.parse=()=>'tampered'; return 0",
    "Object.assign(Math,{abs:()=>'tampered'}); return 0",
    "Object.assign(Date,{now:()=>'tampered'}); return 0",
    "Date.now=()=>'tampered'; return 0",
    "return [].push.call(Date,'tampered')",
    "const F = host.member(host.later, 'constructor'); return F('return globalThis')()",
    "const list = []; host.member(list, 'push').call(list, host.member({}, 'constructor')); return list[0]('return globalThis')()",
    "host.member({}, '__proto__').polluted = 1; return 0",
    "return (await host.later(host.member(host.later, 'constructor')))('return globalThis')()",
    "return typeof fetch=='function' ? fetch : 0",
  ])('%s', async (text) => {
    const result = await surroundings()
      .run(text)
      .catch(() => 0)
    expect(result || 0).toBe(0)
    expect(({} as any).polluted).toBeUndefined()
    expect(([] as any).pushx).toBeUndefined()
    expect(JSON.parse('1')).toBe(1)
    expect(Math.abs(-1)).toBe(1)
    expect(typeof Date.now()).toBe('number')
  })
})

test('what a file contains is longer than other texts, and scripts still use it', async () => {
  const { run } = surroundings({ content: `png♠${'QUJD'.repeat(1e6)}` })
  const used = "const [tag, data] = content.split('♠'), address = `data:image/${tag};base64,` + data"
  const lengths =
    "[address.length, address.replace('data:', '').length, JSON.stringify({ data }).length, data.slice(1).length]"
  expect(await run(`${used}; return ${lengths}`)).toEqual([4000022, 4000017, 4000011, 3999999])
  await expect(run("return 'QUJD'.repeat(1e6)")).rejects.toThrow('too long')
})
