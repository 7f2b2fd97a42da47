/*
 * Plays random stories of one bill each and checks that the money the database ends up knowing is
 * the money that really moved. The test keeps its own books beside it: taken for the till, the
 * cards and the gateway, credits for bank transfers. Random steps change both, then the last
 * payers speak, the rest is paid in cash, and each listed claim is confirmed or dismissed. The
 * steps share these books, the table's token and one random source, so they run strictly one after
 * another.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { seededRandom } from "./expected-totals";
import { sampleRestaurant } from "./sample-restaurant";

/** More of them find rarer faults. */
const STORIES = Number(process.env.TWICE_STORIES ?? 25);
/**
 * All stories draw from one random source, so a story depends on those before it. To see story 20
 * again, keep the seed and run the first 20.
 */
const SEED = Number(process.env.TWICE_SEED ?? 2);

let back: TestBackend;
beforeAll(async () => {
  back = await openTestBackend({
    // Answers what the backend asks of the outside with an open session. Its id is new each time,
    // so no two sessions share one.
    outside: async () => {
      const session = {
        id: `cs_${crypto.randomUUID()}`,
        url: "https://example.com",
        status: "open",
      };
      return { status: 200, body: JSON.stringify(session) };
    },
  });
});
afterAll(() => back.close());

const SHARE = 100;
const total = (sums: number[]) => sums.reduce((all, sum) => all + sum, 0);

/**
 * Guests pay to the house's own UPI ID, of which no gateway tells, and say so sooner or later, or claim what they haven't
 * paid, while others pay the same bill in every other way. The account knows only what has come. Whoever looks at the list
 * has the bank's page beside it.
 */
test(
  "whatever a guest has paid on top of a bill is looked for, and owed back",
  async () => {
    const random = seededRandom(SEED);
    const place = await sampleRestaurant(back, `Twice ${SEED}`, {
      payments: {
        upi: { vpa: "house@bank" },
        stripe: { enabled: true, publishable_key: "pk_1", has_secret_key: true },
      },
    });
    await back.sql(
      "insert into restaurant_secrets values ($1, 'payments.stripe.secret_key', 'sk')",
      [place.id],
    );
    const [till, manager] = [await place.as("cashier"), await place.as("manager")];
    const thali = await place.dish("Thali", SHARE);

    for (let story = 1; story <= STORIES; story++) {
      const log: string[] = [];
      // Moving the table replaces this token. The helpers read it when they are called, so guests
      // speak with the new one about payments begun at the old table.
      let p_token = `twice-${story}`;
      const order = await place.insert("orders", {
        table_id: await place.table(`T${story}`, { qr_token: p_token }),
      });
      const friends = random.number(1, 4);
      await place.insert("order_items", { order_id: order, menu_item_id: thali, qty: friends });
      await till.rpc("send_to_kitchen", { p_order: order }).throwOnError();
      const ask = async (name: string, args: object) =>
        (await back.anon.rpc(name, { p_token, ...args }).throwOnError()).data;
      // Reads the bill afresh from the database. The sums have no grouping, so an order without
      // payments still gives a row, with 0 for came and owed.
      const bill = async () => {
        const [row] = await back.sql<{
          status: string;
          due: number;
          total: number;
          owed: number;
          came: number;
        }>(
          `select status, still_due::float as due, total::float, came::float, owed::float from orders o
        cross join lateral (select coalesce(sum(amount), 0) as came, coalesce(sum(excess), 0) as owed
          from payments where order_id = o.id and status = 'completed') paid where id = $1`,
          [order],
        );
        return row as NonNullable<typeof row>;
      };
      const take = (p_method: string, p_amount: number, p_reference?: string) =>
        till.rpc("pay_order", { p_order: order, p_method, p_amount, p_reference }).throwOnError();

      /** What the till, the card machine and the gateway have taken, and what the bank shows. */
      const taken: number[] = [];
      // Every transfer that reached the bank. isBooked marks those the cashier has entered by
      // hand, so that bookCredit takes none twice.
      const credits: { reference: string; isBooked: boolean }[] = [];
      // One sum serves all phones of a story, so it never matters which claim is matched with
      // which transfer. If three friends each send the whole 300, 900 comes for a bill of 300.
      const sum = random.chance(0.5) ? SHARE : SHARE * friends;
      type Phone = { id: string; credit?: (typeof credits)[number]; says: string };
      const phones: Phone[] = [];
      // The phones begin their payments before any money has moved, while the sum is still within
      // what is due.
      for (let n = random.number(1, 3); n > 0; n--) {
        const start = { p_method: "upi", p_amount: sum, p_phone: `phone ${n}` };
        const { transaction_id: id } = await ask("qr_initiate_payment_transaction", start);
        const says = random.pick(["word", "number", "picture"]);
        phones.push({ id, says });
      }
      // Phones that have not spoken yet. It is a copy, because phones must stay whole for the log
      // and for counting claims at the end.
      const toSpeak = [...phones];

      async function say({ id, credit, says }: Phone) {
        const named = { p_transaction_id: id };
        log.push(
          `${phones.findIndex((phone) => phone.id === id)} says ${says}, paid: ${Boolean(credit)}`,
        );
        if (says === "picture")
          return back.anon
            .rpc("submit_upi_payment_proof_photo", {
              ...named,
              p_proof_image_url: "inline://phone.jpg",
              p_image_base64: "aGk=",
              p_table_token: p_token,
            })
            .throwOnError();
        // Without a transfer there is no reference to give, so a phone that would name its number
        // can only say that it has paid.
        if (says === "word" || !credit)
          return ask("qr_get_payment_transaction_status", { ...named, p_says_paid: true });
        const word = { ...named, p_utr_number: credit.reference };
        return ask("qr_confirm_payment_transaction", word);
      }
      const steps = {
        async transfer() {
          // A phone that has spoken can no longer pay. Who spoke without paying therefore stays a
          // false claim, which the count at the end relies on.
          const phone = random.pick(phones.filter(({ credit }) => !credit));
          if (!phone || !toSpeak.includes(phone)) return;
          // Each story has a hundred numbers of its own and at most three transfers: the second
          // one in story 3 gets 500000000301.
          const reference = String(500_000_000_000 + story * 100 + credits.length);
          phone.credit = { reference, isBooked: false };
          credits.push(phone.credit);
          log.push(`${phones.indexOf(phone)} pays ${sum}`);
        },
        async say() {
          const [phone] = toSpeak.splice(random.number(0, toSpeak.length - 1), 1);
          if (phone) await say(phone);
        },
        async tender() {
          const { due } = await bill();
          const method = random.pick(["cash", "card"]);
          const amount = random.chance(0.3) ? due : Math.min(due, SHARE);
          if (due === 0) return;
          await take(method, amount);
          taken.push(amount);
          log.push(`till takes ${amount} by ${method}`);
        },
        /** And then his friend was faster. */
        async choose() {
          const { due } = await bill();
          if (due === 0) return;
          const start = { p_amount: random.pick([due, SHARE]), p_phone: `slow ${log.length}` };
          const p_method = random.pick(["cash", "card", "upi"]);
          if (start.p_amount <= due)
            await ask("qr_initiate_payment_transaction", { ...start, p_method });
          log.push(`somebody chooses ${p_method}`);
        },
        /** The cashier sees it on the house's phone. */
        async bookCredit() {
          // The amount is not added to taken, because the transfer already counts among credits.
          // Half the time the cashier leaves out the reference.
          const credit = random.pick(credits.filter(({ isBooked }) => !isBooked));
          if (!credit || (await bill()).due < sum) return;
          await take("upi", sum, random.chance(0.5) ? credit.reference : undefined);
          credit.isBooked = true;
          log.push(`till takes ${sum} by upi`);
        },
        async friendPays() {
          const { due } = await bill();
          if (due === 0) return;
          const way = random.pick(["cash", "card", "gateway"]);
          const start = { p_amount: due, p_phone: "friend" };
          log.push(`friend pays ${due} by ${way}`);
          taken.push(due);
          // No gateway reports back here, so the payment is booked straight in the database under
          // the transaction's id.
          if (way === "gateway") {
            const page = { ...start, p_return_url: "https://eat.example.com/" };
            const { transaction_id: id } = await ask("qr_initiate_card_gateway_session", page);
            const paid = { amount: due, currency: "INR", gateway_payment_id: `pi_${id}` };
            await back.sql("select book_gateway_payment($1, 'stripe', $2, $3)", [
              place.id,
              JSON.stringify([id]),
              JSON.stringify(paid),
            ]);
            return;
          }
          const { transaction_id } = await ask("qr_initiate_payment_transaction", {
            ...start,
            p_method: way,
          });
          await till
            .rpc("pos_confirm_payment_transaction", { p_transaction_id: transaction_id })
            .throwOnError();
        },
        // A gift lowers the total: with 100 of 300 paid and 200 given away, 100 remains, and a
        // transfer that comes later is owed back whole.
        async giveAway() {
          const { due } = await bill();
          if (due === 0 || random.chance(0.6)) return;
          const gift = { p_order: order, p_amount: due, p_reason: "On the house" };
          await manager.rpc("apply_discount", gift).throwOnError();
          await till.rpc("close_zero_balance_order", { p_order: order }).throwOnError();
          log.push(`${due} on the house`);
        },
        async move() {
          if ((await bill()).status === "paid") return;
          p_token = `twice-${story}-${log.length}`;
          const p_target_table_id = await place.table(p_token, { qr_token: p_token });
          await till.rpc("move_table", { p_order_id: order, p_target_table_id }).throwOnError();
          log.push("moved");
        },
      };
      const { transfer, say: speak } = steps;
      // Transfers and claims stand in the list three times each, so each is drawn in a quarter of
      // the steps, any other in one of twelve.
      const often = [...Object.values(steps), transfer, transfer, speak, speak];
      for (let step = random.number(6, 16); step > 0; step--) await random.pick(often)();
      // Everybody who has paid must have said so before the list is read, or money at the bank
      // could go unnoticed.
      for (const phone of toSpeak) if (phone.credit) await say(phone);

      const { due } = await bill();
      if (due > 0) {
        await take("cash", due);
        taken.push(due);
        log.push(`till takes the last ${due}`);
      }
      // As the payments page lists them.
      const { data: listed } = await till
        .from("payment_transactions")
        .select("id")
        .eq("order_id", order)
        .or("status.eq.processing,and(status.eq.pending,provider.eq.waiter)")
        .throwOnError();
      // Transfers count whether or not the till has booked them: 200 taken and two transfers of
      // 100 make 400, so a bill of 300 owes 100.
      const came = total(taken) + credits.length * sum;
      let inVain = 0;
      for (const { id: p_transaction_id } of listed) {
        // While the database knows of less than has come, a transfer is still unaccounted for and
        // the claim is received. The bill is read again each time, since every confirmation raises
        // came.
        const isThere = (await bill()).came < came;
        const answer = isThere ? "pos_confirm_payment_transaction" : "dismiss_guests_payment";
        await till.rpc(answer, { p_transaction_id }).throwOnError();
        log.push(isThere ? "received" : "not received");
        if (!isThere) inVain += 1;
      }
      // Phones that spoke without paying. The cashier may search in vain once for each of them,
      // but never for a payment that was merely begun or is already booked.
      const claims = phones.filter((phone) => !phone.credit && !toSpeak.includes(phone)).length;
      expect(inVain, `story ${story}\n${log.join("\n")}`).toBeLessThanOrEqual(claims);
      const end = await bill();
      expect(end, `story ${story}\n${log.join("\n")}`).toMatchObject({
        status: "paid",
        came,
        owed: came - end.total,
      });
    }
  },
  60_000 + STORIES * 3_000,
);
